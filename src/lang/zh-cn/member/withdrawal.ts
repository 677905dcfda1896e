export const lang = { title: '提现记录' }
