export const lang = { title: '砍价专区' }
