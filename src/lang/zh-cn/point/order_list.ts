export const lang = {
  title: '积分兑换',
  emptyTips: '暂无更多数据了',
}
