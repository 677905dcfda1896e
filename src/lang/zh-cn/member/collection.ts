export const lang = { title: '我的关注' }
