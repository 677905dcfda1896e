export const lang = { title: '文章详情' }
