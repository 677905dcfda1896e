export const lang = { title: '兑换' }
