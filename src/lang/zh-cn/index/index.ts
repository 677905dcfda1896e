export const lang = { title: '首页' }
