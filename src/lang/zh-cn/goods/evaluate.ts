export const lang = { title: '商品评价' }
