export const lang = {
  emptyText: '当前暂无更多信息',
  contentTitle: '升级公告',
}
