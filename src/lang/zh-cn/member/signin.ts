export const lang = { title: '每日签到' }
