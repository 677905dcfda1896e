/** Packages by which members buy balance, and escorts pay their deposit. */
import type { RechargeOrder, RechargePackage } from '@/types/recharge'
import { newId, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { moneyText, percentOf } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { takeCoupon } from '../coupon/coupons'
import { couponType } from '../coupon/couponTypes'
import { accountWith, ownOf, type Account } from '../member/members'
import { demoEntries } from '../memberaccount/demoEntries'
import { changeAccount } from '../memberaccount/ledger'
import { billKind, serialOf } from '../pay/bills'

/**
 * A package with its amounts as numbers; packagesFor turns them into the texts that the client
 * gets. The coupon_id is a list of ids separated by commas, and empty if there are none.
 */
interface Package extends Omit<RechargePackage, 'face_value' | 'buy_price' | 'coupon_id'> {
  coupon_id: string
  /** In cents. */
  face: number
  /**
   * What the buyer pays, in cents. A fee lowers the credit of the order, never this price.
   */
  price: number
  /** Only escorts buy it, from their own balance. */
  deposit?: boolean
}

/**
 * Spread first in each package, so that a package names only the gifts it has.
 */
const gifts = { point: 0, growth: 0, coupon_id: '' }

const packages: Package[] = [
  { ...gifts, recharge_id: 1, face: 30_00, price: 30_00 },
  { ...gifts, recharge_id: 2, face: 50_00, price: 50_00, point: 50 },
  { ...gifts, recharge_id: 3, face: 100_00, price: 100_00, point: 100, growth: 20 },
  { ...gifts, recharge_id: 4, face: 200_00, price: 200_00, point: 200, growth: 50, coupon_id: '1' },
  { ...gifts, recharge_id: 5, face: 500_00, price: 500_00, point: 600, growth: 150, coupon_id: '1,2' },
  { ...gifts, recharge_id: 6, face: 1000_00, price: 1000_00, point: 1500, growth: 400, coupon_id: '1,2' },
  { ...gifts, recharge_id: 11, face: 200_00, price: 200_00, growth: 200, deposit: true },
  { ...gifts, recharge_id: 12, face: 500_00, price: 500_00, growth: 600, point: 300, deposit: true },
]

/**
 * The `!!` makes a missing `deposit` count as false, so `packagesFor(false)` gives packages 1 to 6
 * and `packagesFor(true)` gives 11 and 12. A price of 30_00 goes out as 30.00.
 */
export const packagesFor = (deposit: boolean): RechargePackage[] => packages
  .filter(offer => !!offer.deposit === deposit)
  .map(({ face, price, deposit: _, ...offer }) => ({ ...offer, face_value: moneyText(face), buy_price: moneyText(price) }))

interface Order {
  id: number
  member_id: number
  offer: Package
  /** The cents that go to the balance. */
  credit: number
  create_time: number
  /**
   * Missing until the bill is settled; ordersOf leaves such orders out.
   */
  paid?: boolean
}

/** Recharges from before the shop opened, as the members' ledgers have them. */
const demoOrders = (): Order[] => demoEntries()
  .filter(({ account_type, from_type }) => account_type === 'balance' && from_type === 'memberrecharge')
  .map(({ member_id, account_data: credit, create_time }, place) => ({
    id: create_time * 1000 + place, member_id, offer: { ...gifts, recharge_id: 0, face: credit, price: credit }, credit, create_time, paid: true,
  }))

const desk = remember(() => ({
  orders: demoOrders(),
  /** The platform's fee on a user's payment in per cent, by the phone's system. */
  fees: { android: 0, ios: 0 },
}))

/**
 * A function, because the control below replaces the whole object, and a reference taken earlier
 * would keep the old fees.
 */
export const rechargeFees = () => desk.fees

control('recharge/fees', 'Sets the platform\'s fee on a user\'s recharge, in per cent.', { android: 6, ios: 30 }, fees => {
  desk.fees = fees
})

/**
 * Ties bills to orders: the subject of a bill is the id of its order. The lookup in `settled`
 * counts on that order being there, which holds as orders are only added.
 */
const billFor = billKind('memberrecharge', {
  isOpen: id => desk.orders.some(order => order.id === id),
  settled(bill) {
    const order = desk.orders.find(({ id }) => id === bill.subject)!
    const { offer } = order
    order.paid = true
    const member = accountWith(order.member_id)
    const entry = { member_id: member.member_id, from_type: 'memberrecharge', remark: bill.pay_body, type_tag: order.id } as const
    // Uses the credit fixed when the order was made, so a later change of the fees doesn't touch
    // it. Points and growth come in full, whatever the fee.
    changeAccount({ ...entry, account_type: 'balance', account_data: order.credit })
    changeAccount({ ...entry, account_type: 'point', account_data: offer.point })
    changeAccount({ ...entry, account_type: 'growth', account_data: offer.growth })
    // Splitting an empty text gives one empty element. Without the filter, it would become coupon
    // 0.
    for (const id of offer.coupon_id.split(',').filter(Boolean)) takeCoupon(couponType(Number(id))!, member)
    if (offer.deposit) member.has_deposit = true
  },
  // Only deposits can be paid from the balance; otherwise members could buy balance with balance.
  takesBalance: id => !!desk.orders.find(order => order.id === id)?.offer.deposit,
})

/** Orders a package. Users bear the platform's fee. Escorts get the face value, and so does the older page, which names no phone. */
export function orderRecharge(member: Account, recharge_id: number, platform: string): string {
  const offer = packages.find(known => known.recharge_id === recharge_id) ?? refuse('该充值套餐已下架')
  // The lookup above searches all packages, deposits included, so the kind of member has to be
  // checked here.
  if (offer.deposit && member.member_type !== 1) refuse('仅陪玩师可缴纳保障服务')
  const hasFee = platform && !offer.deposit && !member.member_type
  // With the fee for ios at 30, a price of 100_00 credits 70_00; with android at 6, it credits
  // 94_00. Any platform other than ios is charged as android.
  const credit = hasFee ? percentOf(offer.price, 100 - desk.fees[platform === 'ios' ? 'ios' : 'android']) : offer.face
  const order: Order = { id: newId(), member_id: member.member_id, offer, credit, create_time: now() }
  // The order is stored before its bill is made, since `isOpen` and `takesBalance` look it up by
  // id.
  desk.orders.push(order)
  const pay_body = offer.deposit ? '缴纳保障服务' : `余额充值 ${moneyText(offer.price)} 元`
  return serialOf(billFor({ subject: order.id, member_id: member.member_id, cents: offer.price, pay_body }))
}

/**
 * Lists paid orders with the latest first. The reversal works on the filtered copy, so the stored
 * order of desk.orders stays as it is.
 */
export const ordersOf = (member: Account): RechargeOrder[] => ownOf(member, desk.orders)
  .filter(({ paid }) => paid).reverse()
  .map(({ id, offer: { price, point, growth, coupon_id }, create_time }) => ({
    order_no: `CZ${id}`, create_time, buy_price: moneyText(price), point, growth, coupon_id,
  }))
