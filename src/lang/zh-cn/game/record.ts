export const lang = { title: '中奖纪录' }
