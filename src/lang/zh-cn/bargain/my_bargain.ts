export const lang = { title: '我的砍价' }
