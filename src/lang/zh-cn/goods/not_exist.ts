export const lang = { title: '商品找不到' }
