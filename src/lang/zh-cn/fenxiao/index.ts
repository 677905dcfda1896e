export const lang = { title: '' }
