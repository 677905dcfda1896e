export const lang = { title: '编辑账户' }
