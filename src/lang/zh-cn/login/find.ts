export const lang = { title: '找回密码' }
