export const lang = { title: '提现详情' }
