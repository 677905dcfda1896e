export const lang = { title: '退款详情' }
