export const lang = { title: '领取优惠券' }
