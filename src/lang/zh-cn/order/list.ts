export const lang = { title: '我的订单' }
