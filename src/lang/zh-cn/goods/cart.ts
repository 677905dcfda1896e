export const lang = { title: '购物车' }
