/** The boxes that members have asked for. A box opens when it is paid for; its prize then waits for the member. */
import { randomInt } from 'node:crypto'
import { newId, now } from '../../desk/clock'
import { control, glance } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { nameOf, wareById, type Ware } from '../goods/catalogue'
import { keepPieces, stockOf } from '../goods/selling'
import { accountNamed, memberById, ownOf, type Account } from '../member/members'
import { spendableBy } from '../memberaccount/ledger'
import { allOrders } from '../order/book'
import { billKind, billWith, changeBalance, settle, type Bill } from '../pay/bills'
import { activityWith, allActivities, boxesOf, prizesLeft, prizesOf, statusOf, type Activity } from './activities'
import { demoOpenings } from './demoOpenings'

export interface Opening {
  id: number
  member_id: number
  blindbox_id: number
  /** The number of the box. */
  blindbox_goods_id: number
  /** Cents. */
  price: number
  /** The member has asked for the box at the price for newcomers. */
  asNewcomer: boolean
  asked: number
  /** The prize in the box. Nobody learns it before the box is paid for. */
  sku_id: number
  /** When the box was paid for, which opens it; 0 before. */
  opened: number
}

/** Seconds that a box waits for its payment. */
const KEPT = 15 * 60

const book = remember(() => ({
  openings: demoOpenings(),
  /** The SKU that a tester wants in the next box; 0 leaves it to chance. */
  next: 0,
}))

const isKept = ({ opened, asked }: Opening) => !opened && asked + KEPT > now()
const isTaken = (opening: Opening) => opening.opened > 0 || isKept(opening)

/** The opened boxes of an activity, the newest first. */
export const openedIn = (activity: Activity, member?: Account) => (member ? ownOf(member, book.openings) : book.openings)
  .filter(({ opened, blindbox_id }) => opened && blindbox_id === activity.blindbox_id)
  .sort((one, other) => other.opened - one.opened || other.id - one.id)

/** Each box of an activity, with the opening that has taken it, if any. */
export function cabinetOf(activity: Activity) {
  const taken = new Map(book.openings.filter(isTaken).map(opening => [opening.blindbox_goods_id, opening]))
  return boxesOf(activity).map(id => ({ id, opening: taken.get(id) }))
}

/** How many boxes can be opened now: never more than there are prizes left. */
export const boxesLeft = (activity: Activity) => Math.min(prizesLeft(activity), cabinetOf(activity).filter(({ opening }) => !opening).length)

/** A member gets the price for newcomers once. A box that waits for its payment holds it, as an unpaid order holds a coupon. */
export const isNewcomer = (member: Account) =>
  !ownOf(member, book.openings).some(opening => opening.opened > 0 || (opening.asNewcomer && isKept(opening)))

/** Draws one of the pieces that are left, with the odds that `rulesOf` names. */
function drawPrize(activity: Activity): Ware {
  const chosen = wareById(book.next)
  book.next = 0
  let piece = randomInt(prizesLeft(activity))
  return chosen ?? prizesOf(activity).find(ware => (piece -= Math.max(0, stockOf(ware))) < 0)!
}

const openingWith = (id: number) => book.openings.find(opening => opening.id === id)!

const billFor = billKind('blindbox', {
  isOpen: id => isKept(openingWith(id)),
  settled: ({ subject }) => void (openingWith(subject).opened = now()),
  info: () => ({ event: 'BlindboxGoodsOrderPayNotify' }),
  takesBalance: id => activityWith(openingWith(id).blindbox_id).takesBalance,
})

export const billOf = ({ id, member_id, price, blindbox_id }: Opening, fromBalance = 0): Bill =>
  billFor({ subject: id, member_id, cents: price, fromBalance, pay_body: `拆盲盒 ${activityWith(blindbox_id).name}` })

/** Returns the bill for a box. A member who asks again for the same box gets the same bill. `seen` is the price that the page showed. */
export function askFor(box: number, activity: Activity, member: Account, seen: number, usesBalance: boolean): Bill {
  const found = cabinetOf(activity).find(({ id }) => id === box) ?? refuse('盲盒不存在')
  if (found.opening && found.opening.member_id !== member.member_id) refuse('该盲盒已出售，请换一个')
  const opening = found.opening ?? newOpening(box, activity, member, seen)
  const fromBalance = usesBalance && activity.takesBalance ? Math.min(opening.price, spendableBy(member)) : 0
  const bill = billOf(opening, fromBalance)
  changeBalance(bill, fromBalance)
  return bill
}

function newOpening(blindbox_goods_id: number, activity: Activity, member: Account, seen: number): Opening {
  if (statusOf(activity) !== 1) refuse('活动已结束')
  if (!prizesLeft(activity)) refuse('奖品已抽完，请等待商家补货')
  const asNewcomer = activity.newcomers > 0 && isNewcomer(member)
  const price = asNewcomer ? activity.newcomers : activity.price
  if (price !== seen) refuse('价格已变化，请重新确认')
  const opening = {
    id: newId(), member_id: member.member_id, blindbox_id: activity.blindbox_id, blindbox_goods_id, price, asNewcomer,
    asked: now(), sku_id: drawPrize(activity).sku.sku_id, opened: 0,
  }
  book.openings.push(opening)
  return opening
}

/** The box that a member has paid for by this serial. */
export function openedWith(serial: string, member: Account): Opening {
  const { kind, subject } = billWith(serial)
  const own = ownOf(member, book.openings).find(({ id }) => kind === 'blindbox' && id === subject) ?? refuse('盲盒不存在')
  return own.opened ? own : refuse('还没有收到您的付款，请稍后再试')
}

export const prizeOf = ({ sku_id }: Opening) => wareById(sku_id)!

/** The order by which the prize is sent to its owner. */
export const orderOf = ({ id }: Opening) => allOrders().find(({ promotion }) => promotion?.type === 'blindbox' && promotion.id === id)

// The prize is kept as soon as the box is asked for, so that two members can't pay for the same piece.
keepPieces(({ sku }) => book.openings.filter(opening => opening.sku_id === sku.sku_id && isTaken(opening) && !orderOf(opening)).length)

glance('blindbox', 'Blind boxes that members have asked for, the newest first.', () => book.openings.toReversed().map(opening => ({
  ...opening, member: memberById(opening.member_id)?.nickname, prize: opening.opened ? nameOf(prizeOf(opening)) : '',
  order_id: orderOf(opening)?.order_id ?? 0,
})))

control('blindbox/next', 'Puts this SKU into the next box that a member asks for.', { sku_id: 1511 }, ({ sku_id }) => {
  if (!wareById(sku_id)) refuse(`There is no SKU ${sku_id}.`)
  book.next = sku_id
})

control('blindbox/open', 'Opens so many boxes of an activity for a member, paid for by phone.', { account: 'escort', blindbox_id: 1, boxes: 1 },
  ({ account, blindbox_id, boxes }) => {
    const [member, activity] = [accountNamed(account), activityWith(blindbox_id)]
    const free = cabinetOf(activity).filter(({ opening }) => !opening).slice(0, boxes)
    return free.map(({ id }) => {
      const price = activity.newcomers && isNewcomer(member) ? activity.newcomers : activity.price
      const bill = askFor(id, activity, member, price, false)
      if (price) settle(bill, price)
      return id
    })
  })

export const activitiesOf = (member: Account) => allActivities()
  .map(activity => ({ activity, last: openedIn(activity, member)[0]?.opened ?? 0 }))
  .filter(({ last }) => last)
  .sort((one, other) => other.last - one.last)
  .map(({ activity }) => activity)
