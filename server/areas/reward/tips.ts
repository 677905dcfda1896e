/** Gifts that members give to escorts as a tip. */
import type { RewardRecord } from '@/types/reward'
import { newId, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { demoEntries } from '../memberaccount/demoEntries'
import { changeAccount } from '../memberaccount/ledger'
import { accountNamed, accountWith, type Account } from '../member/members'
import { billKind, serialOf } from '../pay/bills'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'

export interface Gift {
  id: number
  name: string
  image: string
  cents: number
}

const usual: Gift[] = [
  { id: 1, name: '玫瑰花', image: 'upload/gift/rose.png', cents: 5_20 },
  { id: 2, name: '小星星', image: 'upload/gift/star.png', cents: 9_90 },
  { id: 3, name: '抱抱熊', image: 'upload/gift/bear.png', cents: 19_90 },
  { id: 4, name: '生日蛋糕', image: 'upload/gift/cake.png', cents: 52_00 },
  { id: 5, name: '璀璨皇冠', image: 'upload/gift/crown.png', cents: 99_00 },
  { id: 6, name: '梦幻城堡', image: 'upload/gift/castle.png', cents: 520_00 },
]

export const gifts: Gift[] = remember(() => [...usual])
const names = usual.map(({ name }) => name)

const ESCORT_SHARE = 0.8

interface Tip extends RewardRecord {
  escort: number
}

/** Tips from before the shop opened, as the escorts' ledgers have them. */
const demoTips = (): Tip[] => demoEntries().filter(({ from_type }) => from_type === 'reward').map((entry, place) => {
  const gift = gifts.find(({ name }) => name === entry.remark)!
  return {
    id: place + 1, escort: entry.member_id, gift_name: gift.name, gift_image: gift.image, member_nickname: accountWith(entry.type_tag!).nickname,
    escort_amount: moneyText(entry.account_data), price: moneyText(gift.cents), pay_time: entry.create_time,
  }
})

const given = remember(() => ({ tips: demoTips() }))
let lastTime = 0

/** Gives a tip that has been paid for. The escort gets their share at once. */
function giveTip(member: Account, escort: Account, gift: Gift): RewardRecord {
  const id = newId()
  // Phones ask for tips after the newest time that they have seen. So each tip has a later time than the one before.
  lastTime = Math.max(now(), lastTime + 1)
  const share = Math.round(gift.cents * ESCORT_SHARE)
  changeAccount({ member_id: escort.member_id, account_type: 'balance_money', account_data: share, from_type: 'reward', remark: gift.name, type_tag: id })
  const tip: Tip = {
    id, escort: escort.member_id, gift_name: gift.name, gift_image: gift.image, member_nickname: member.nickname,
    escort_amount: moneyText(share), price: moneyText(gift.cents), pay_time: lastTime,
  }
  given.tips.push(tip)
  return recordOf(tip)
}

/** Tips that the escort got after a time, oldest first. */
export const tipsOf = (escort: Account, after = 0): RewardRecord[] => given.tips
  .filter(tip => tip.escort === escort.member_id && tip.pay_time > after)
  .map(recordOf)

const recordOf = ({ escort, ...record }: Tip): RewardRecord => record

const tipOrders = remember(() => ({ known: new Map<number, { member: number, escort: number, gift: Gift }>() }))

const billFor = billKind('tip', {
  isOpen: () => true,
  settled({ subject }) {
    const { member, escort, gift } = tipOrders.known.get(subject)!
    giveTip(accountWith(member), accountWith(escort), gift)
  },
})

/** Makes the bill for a tip. The escort gets the tip once the bill is paid. */
export function orderTip(member: Account, escort: Account, gift: Gift) {
  const id = newId()
  tipOrders.known.set(id, { member: member.member_id, escort: escort.member_id, gift })
  const bill = billFor({ subject: id, member_id: member.member_id, cents: gift.cents, pay_body: `打赏${escort.nickname} ${gift.name}` })
  return { out_trade_no: serialOf(bill), order_no: `DS${id}` }
}

control('tip/give', 'Tips an escort with a gift from a member, already paid for.', { from: 'user', to: 'escort', gift: names },
  ({ from, to, gift }) => giveTip(accountNamed(from), accountNamed(to), gifts.find(({ name }) => name === gift)!))

control('tip/price', 'Sets the price of a gift for escorts, in yuan.', { gift: names, price: 19.9 }, ({ gift, price }) => {
  const place = names.indexOf(gift)
  gifts[place] = { ...gifts[place]!, cents: Math.round(price * 100) }
})
