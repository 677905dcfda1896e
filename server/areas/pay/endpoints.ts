/*
 * Answers the client's questions about bills and takes payments for them. A bill is found by any
 * of its serials. Paying either settles it at once from the balance or returns a signed charge for
 * the phone, and in that case the bill stays open until the platform reports the money.
 */
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { spendableBy } from '../memberaccount/ledger'
import { rechargeFees } from '../memberrecharge/packages'
import { billWith, infoOf, isOutdated, isPayable, renewSerial, serialOf, settle, takesBalance } from './bills'
import { chargeOf, newCharge, signed } from './platform'

shop.forAnyone('/api/pay/info', form => infoOf(billWith(form.text('out_trade_no'))))

shop.forAnyone('/api/pay/status', form => ({ pay_status: billWith(form.text('out_trade_no')).pay_status }))

shop.forAnyone('/api/pay/type', () => ({ pay_type: 'wechatpay,alipay' }))

shop.forAnyone('/api/pay/getBalanceConfig', () => {
  const { android, ios } = rechargeFees()
  return { balance_show: 1, android_recharge_rate: String(android), ios_recharge_rate: String(ios) }
})

shop.forMember('/api/pay/resetpay', form => {
  const bill = billWith(form.text('out_trade_no'))
  if (bill.pay_status) refuse('该订单已支付')
  return renewSerial(bill)
})

/** Members can pay from their own balance only. Through the platform, anybody can pay. */
shop.forMember('/api/pay/pay', (form, member) => {
  const asked = form.text('out_trade_no')
  const bill = billWith(asked)
  if (bill.pay_status) return { pay_success: true }
  if (isOutdated(bill, asked)) refuse('支付金额已变化，请重新确认')
  // is_balance counts only if the bill has no balance share fixed beforehand.
  const fromBalance = bill.fromBalance === undefined && form.number('is_balance') === 1 && takesBalance(bill)
  if (fromBalance && bill.member_id !== member.member_id) refuse('只能用自己的余额支付')
  const usable = bill.fromBalance ?? (fromBalance ? spendableBy(member) : 0)
  if (usable >= bill.cents) {
    settle(bill, 0)
    return { pay_success: true }
  }
  if (!form.text('pay_type')) refuse('余额不足')
  if (!isPayable(bill)) refuse('该订单已关闭')
  // Checked before the platform takes any money, because settle would refuse the bill afterwards
  // if the balance share were gone.
  if (usable > spendableBy(bill)) refuse('余额不足')
  const serial = serialOf(bill)
  const rest = bill.cents - usable
  const charge = chargeOf(serial) ?? newCharge(bill, serial, rest)
  if (charge.paid) refuse('payment in progress')
  // A serial keeps its first charge. If 20000 cents were asked for and the balance is now to pay
  // 5000 of them, 15000 doesn't match, and the member needs a new serial from resetpay.
  if (charge.cents !== rest || charge.total !== bill.cents) refuse('支付金额已变化，请重新确认')
  charge.payer = member.member_id
  return { pay_success: false, data: signed(charge) }
})
