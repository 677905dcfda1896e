export const lang = { title: '订单详情' }
