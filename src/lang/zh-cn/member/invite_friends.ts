export const lang = { title: '邀请好友' }
