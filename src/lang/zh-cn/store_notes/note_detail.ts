export const lang = { title: '笔记详情' }
