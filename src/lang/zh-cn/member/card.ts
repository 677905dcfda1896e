export const lang = { title: '会员卡' }
