export const lang = { title: '个人资料' }
