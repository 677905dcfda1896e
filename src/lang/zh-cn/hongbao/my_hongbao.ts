export const lang = { title: '我的红包列表' }
