export const lang = { title: '修改头像' }
