export const lang = {
  emptyTpis: '暂无积分记录',
  pointExplain: '积分说明',
}
