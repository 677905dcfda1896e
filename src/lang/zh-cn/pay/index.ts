export const lang = { title: '支付' }
