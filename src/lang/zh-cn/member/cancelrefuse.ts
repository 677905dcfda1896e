export const lang = { title: '账号注销' }
