export const lang = {
  emptyTips: '暂无核销记录!',
}
