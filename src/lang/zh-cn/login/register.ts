export const lang = { title: '注册' }
