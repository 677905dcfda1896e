/** Distributors: members who earn by bringing others. How they become distributors, and what they have bought themselves. */
import type { ApplicationStatus } from '@/types/fenxiao'
import { orderStatus } from '@/types/order'
import { newId } from '../../desk/clock'
import { control } from '../../desk/controls'
import { duty } from '../../desk/duties'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { accountNamed, accountWith, allMembers, type Account } from '../member/members'
import { allOrders } from '../order/book'
import { levels, settings } from './settings'

export interface Distributor {
  fenxiao_id: number
  member_id: number
  fenxiao_name: string
  frozen: boolean
  /** The place of the distributor's level among all levels. */
  level: number
}

const known = remember(() => ({
  distributors: [1001, 1006, 1007, 1009].map((member_id, place): Distributor =>
    ({ fenxiao_id: 31 + place, member_id, fenxiao_name: accountWith(member_id).nickname, frozen: false, level: 0 })),
  applications: new Map<number, { fenxiao_name: string, mobile: string, status: 1 | -1 }>(),
}))

export const allDistributors = (): readonly Distributor[] => known.distributors
export const distributorOf = ({ member_id }: { member_id: number }) => known.distributors.find(distributor => distributor.member_id === member_id)

function admit({ member_id, nickname }: Account, fenxiao_name = nickname): void {
  if (!distributorOf({ member_id })) known.distributors.push({ fenxiao_id: newId(), member_id, fenxiao_name, frozen: false, level: 0 })
  accountWith(member_id).is_fenxiao = 1
  known.applications.delete(member_id)
}

/** Forgets a distributor whose account is deleted. */
export function dismiss({ member_id }: Account): void {
  known.distributors = known.distributors.filter(distributor => distributor.member_id !== member_id)
  known.applications.delete(member_id)
}

/** The member's orders of goods that are paid for and not closed. */
export const purchasesOf = ({ member_id }: { member_id: number }) => allOrders().filter(order =>
  order.member_id === member_id && !order.companion && order.order_status !== orderStatus.unpaid && order.order_status !== orderStatus.closed)

export const spentOn = (orders: ReturnType<typeof purchasesOf>) => orders.reduce((sum, { pay_money }) => sum + pay_money, 0)

/** The reason why a member can't become a distributor yet; empty if they can. */
function hindrance(member: Account): string {
  const orders = purchasesOf(member)
  const { condition, orders: least, spent, goods } = settings
  if (condition === 2 && orders.length < least) return `您的消费次数还未达到${least}次`
  if (condition === 3 && spentOn(orders) < spent) return `您的消费金额还未达到${moneyText(spent)}元`
  if (condition === 4 && !orders.some(({ lines }) => lines.some(({ goods_id }) => goods.includes(goods_id)))) return '您还没有购买指定商品'
  return ''
}

export function applicationOf(member: Account): ApplicationStatus {
  return distributorOf(member) ? 2 : known.applications.get(member.member_id)?.status ?? ''
}

/** A second application changes nothing while the first is under review. */
export function applyFor(member: Account, fenxiao_name: string, mobile: string) {
  if (applicationOf(member) === 1 || distributorOf(member)) return
  if (!settings.is_apply) refuse('商家暂未开放申请')
  if (!fenxiao_name.trim()) refuse('请输入分销商名称')
  const reason = hindrance(member)
  if (reason) refuse(reason)
  if (settings.is_examine) known.applications.set(member.member_id, { fenxiao_name, mobile, status: 1 })
  else admit(member, fenxiao_name)
}

export const levelOf = (member: { member_id: number } | undefined) => levels[(member && distributorOf(member)?.level) ?? 0]!

/** Makes members distributors as soon as they meet the condition, if the shop takes no applications. */
duty(() => {
  if (settings.is_apply || !settings.condition) return
  for (const member of allMembers()) if (!distributorOf(member) && member.status && !hindrance(member)) admit(member)
})

control('fenxiao/decide', 'Accepts or refuses a member\'s application to become a distributor.', { account: 'newbie', decision: ['accept', 'refuse'] }, ({ account, decision }) => {
  const member = accountNamed(account)
  const application = known.applications.get(member.member_id) ?? refuse('This member hasn\'t applied.')
  if (decision === 'accept') admit(member, application.fenxiao_name)
  else application.status = -1
})

control('fenxiao/freeze', 'Freezes a distributor, who then neither earns nor withdraws, or ends this.', { account: 'user', frozen: ['yes', 'no'] }, ({ account, frozen }) => {
  const distributor = distributorOf(accountNamed(account)) ?? refuse('This member is no distributor.')
  distributor.frozen = frozen === 'yes'
})
