export const lang = {
  emptyTips: '暂无更多数据了',
}
