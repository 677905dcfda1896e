export const lang = { title: '秒杀专区' }
