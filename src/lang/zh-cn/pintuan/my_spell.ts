export const lang = { title: '我的拼单' }
