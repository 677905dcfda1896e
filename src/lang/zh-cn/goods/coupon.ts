export const lang = { title: '优惠券领取' }
