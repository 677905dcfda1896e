export const lang = {
  title: '核销记录',
  emptyTips: '暂无核销记录!',
}
