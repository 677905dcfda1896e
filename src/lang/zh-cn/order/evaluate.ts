export const lang = { title: '评价' }
