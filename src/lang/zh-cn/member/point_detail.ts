export const lang = {
  title: '积分明细',
  emptyTpis: '暂无积分记录',
  pointExplain: '积分说明',
}
