export const lang = { title: '店铺笔记' }
