export const lang = { title: '品牌专区' }
