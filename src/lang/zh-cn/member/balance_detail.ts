export const lang = { title: '余额明细' }
