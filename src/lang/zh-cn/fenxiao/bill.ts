export const lang = { title: '账单' }
