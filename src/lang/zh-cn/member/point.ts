export const lang = { title: '我的积分' }
