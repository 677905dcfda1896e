export const lang = {
  paymentSuccess: '支付成功',
  paymentFail: '支付失败',
  goHome: '回到首页',
}
