export const lang = { title: '商品列表' }
