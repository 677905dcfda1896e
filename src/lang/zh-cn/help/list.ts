export const lang = {
  emptyText: '当前暂无帮助信息',
}
