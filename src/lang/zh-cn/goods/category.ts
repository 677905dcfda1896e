export const lang = { title: '商品分类' }
