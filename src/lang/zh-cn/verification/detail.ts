export const lang = { title: '核销明细' }
