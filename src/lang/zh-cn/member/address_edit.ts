export const lang = { title: '编辑收货地址' }
