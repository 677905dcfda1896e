export const lang = { title: '拼团专区' }
