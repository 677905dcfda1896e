export const lang = { title: '预售订单' }
