export const lang = { title: '团购专区' }
