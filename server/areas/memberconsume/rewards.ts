/** What members earn by paying: a point and as much growth for each whole yuan. */
import type { PaymentReward } from '@/types/payment'
import { remember } from '../../desk/memory'
import { shop } from '../../desk/shop'
import { changeAccount } from '../memberaccount/ledger'
import { billWith, type Bill } from '../pay/bills'

const rewards = remember(() => ({ earned: new Map<Bill, number>() }))

export const rewardPayment = (bill: Bill) => reward(bill, bill.cents)

/** Of a paid bill only so much is left: what the rest has earned is taken back, even if it's spent. */
export const reduceReward = (bill: Bill, cents: number) => rewards.earned.has(bill) && reward(bill, cents)

function reward(bill: Bill, cents: number) {
  const earned = Math.floor(cents / 100)
  const more = earned - (rewards.earned.get(bill) ?? 0)
  rewards.earned.set(bill, earned)
  const entry = { member_id: bill.member_id, account_data: more, from_type: more < 0 ? 'refund' : bill.kind, type_tag: bill.subject } as const
  const cause = more < 0 ? '退款扣回' : '购物返'
  changeAccount({ ...entry, account_type: 'point', remark: `${cause}积分` }, true)
  changeAccount({ ...entry, account_type: 'growth', remark: `${cause}成长值` }, true)
}

shop.forAnyone('/memberconsume/api/config/info', (form): PaymentReward => {
  const earned = rewards.earned.get(billWith(form.text('out_trade_no'))) ?? 0
  return { is_reward: earned ? 1 : 0, point_num: earned, growth_num: earned, coupon_list: [] }
})
