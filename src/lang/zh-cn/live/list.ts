export const lang = { title: '直播' }
