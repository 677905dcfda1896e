export const lang = { title: '我的优惠券' }
