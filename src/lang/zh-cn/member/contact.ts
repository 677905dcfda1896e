export const lang = { title: '客服' }
