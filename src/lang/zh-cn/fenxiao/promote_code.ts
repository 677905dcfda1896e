export const lang = { title: '推广海报' }
