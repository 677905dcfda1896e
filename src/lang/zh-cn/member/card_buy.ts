export const lang = { title: '开通会员' }
