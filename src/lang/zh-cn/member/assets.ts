export const lang = { title: '账户资产' }
