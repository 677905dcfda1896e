/** What members earn by paying: a point and as much growth for each whole yuan. */
import type { PaymentReward } from '@/types/payment'
import { remember } from '../../desk/memory'
import { shop } from '../../desk/shop'
import { changeAccount } from '../memberaccount/ledger'
import { billWith, type Bill } from '../pay/bills'

const rewards = remember(() => ({ earned: new Map<Bill, number>() }))

export function rewardPayment(bill: Bill) {
  const earned = Math.floor(bill.cents / 100)
  if (!earned) return
  rewards.earned.set(bill, earned)
  const entry = { member_id: bill.member_id, account_data: earned, from_type: bill.kind, type_tag: bill.subject }
  changeAccount({ ...entry, account_type: 'point', remark: '购物返积分' })
  changeAccount({ ...entry, account_type: 'growth', remark: '购物返成长值' })
}

shop.forAnyone('/memberconsume/api/config/info', (form): PaymentReward => {
  const earned = rewards.earned.get(billWith(form.text('out_trade_no'))) ?? 0
  return { is_reward: earned ? 1 : 0, point_num: earned, growth_num: earned, coupon_list: [] }
})
