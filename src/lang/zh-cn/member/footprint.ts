export const lang = {
  title: '我的足迹',
  emptyTpis: '暂无浏览过的商品',
}
