export const lang = {
  paymentAmount: '支付金额',
}
