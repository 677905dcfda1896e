export const lang = {
  emptyText: '当前暂无文章信息',
}
