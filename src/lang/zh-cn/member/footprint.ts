export const lang = {
  emptyTpis: '暂无浏览过的商品',
}
