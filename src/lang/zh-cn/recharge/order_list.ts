export const lang = { title: '充值记录' }
