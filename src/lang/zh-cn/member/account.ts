export const lang = { title: '提现账户' }
