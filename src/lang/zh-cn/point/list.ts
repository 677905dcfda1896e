export const lang = { title: '积分商城' }
