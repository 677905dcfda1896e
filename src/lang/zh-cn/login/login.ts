export const lang = { title: '登录' }
