export const lang = {
  inputPlaceholder: '请输入商品名称',
  history: '历史搜索',
  hot: '热门搜索',
}
