export const lang = { title: '大转盘' }
