export const lang = { title: '申请提现' }
