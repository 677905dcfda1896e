export const lang = { title: '会员等级' }
