export const lang = { title: '公告详情' }
