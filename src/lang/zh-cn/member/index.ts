export const lang = { title: '会员中心' }
