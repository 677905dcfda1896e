export const lang = {
  exchangeSuccess: '兑换成功',
  see: '查看兑换记录',
  goHome: '回到首页',
}
