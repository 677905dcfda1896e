/** Rewards for payments: growth for each whole yuan, and points by the member's level. */
import type { PaymentReward } from '@/types/payment'
import { remember } from '../../desk/memory'
import { shop } from '../../desk/shop'
import { accountWith, recordOf } from '../member/members'
import { changeAccount } from '../memberaccount/ledger'
import { billWith, type Bill } from '../pay/bills'

const rewards = remember(() => ({ earned: new Map<Bill, number>(), rates: new Map<Bill, number>(), orders: new Map<Bill, Bill>() }))

export function rewardPayment(bill: Bill) {
  rewards.rates.set(bill, recordOf(accountWith(bill.member_id)).member_level_info.point_feedback)
  reward(bill, bill.cents)
}

/** After a presale the client asks about the bill that was paid last. It gets the reward for the bill of the order that followed. */
export const tellRewardWith = (first: Bill, order: Bill) => void rewards.orders.set(first, order)

/** Lowers the reward after a refund; `cents` is what is still paid of the bill. The difference is taken back, even if it's spent. */
export const reduceReward = (bill: Bill, cents: number) => rewards.earned.has(bill) && reward(bill, cents)

/** Points for each yuan, by the level that the member had at the payment. */
const pointsFor = (bill: Bill) => rewards.rates.get(bill) ?? 1

function reward(bill: Bill, cents: number) {
  const earned = Math.floor(cents / 100)
  const more = earned - (rewards.earned.get(bill) ?? 0)
  rewards.earned.set(bill, earned)
  const entry = { member_id: bill.member_id, account_data: more, from_type: more < 0 ? 'refund' : bill.kind, type_tag: bill.subject } as const
  const cause = more < 0 ? '退款扣回' : '购物返'
  changeAccount({ ...entry, account_type: 'point', account_data: more * pointsFor(bill), remark: `${cause}积分` }, true)
  changeAccount({ ...entry, account_type: 'growth', remark: `${cause}成长值` }, true)
}

shop.forAnyone('/memberconsume/api/config/info', (form): PaymentReward => {
  const paid = billWith(form.text('out_trade_no'))
  const bill = rewards.orders.get(paid) ?? paid
  const earned = rewards.earned.get(bill) ?? 0
  return { is_reward: earned ? 1 : 0, point_num: earned * pointsFor(bill), growth_num: earned, coupon_list: [] }
})
