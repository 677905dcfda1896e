export const lang = { title: '物流信息' }
