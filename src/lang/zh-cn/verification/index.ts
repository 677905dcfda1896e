export const lang = { title: '核销台' }
