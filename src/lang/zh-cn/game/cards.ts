export const lang = { title: '刮刮乐' }
