export const lang = { title: '专题活动' }
