export const lang = { title: '预售专区' }
