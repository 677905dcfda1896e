export const lang = { title: '待付款订单' }
