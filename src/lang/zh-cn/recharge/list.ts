export const lang = { title: '充值列表' }
