export const lang = { title: '申请退款' }
