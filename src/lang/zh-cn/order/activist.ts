export const lang = {
  checkDetail: '查看详情',
  emptyTips: '暂无退款记录',
}
