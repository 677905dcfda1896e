export const lang = { title: '瓜分红包列表' }
