export const lang = { title: '拼团分享' }
