export const lang = { title: '帮助详情' }
