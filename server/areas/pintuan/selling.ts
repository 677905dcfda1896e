/** Sells places in groups through the ordinary checkout. */
import { groupStatus } from '@/types/group'
import { now } from '../../desk/clock'
import { control, glance } from '../../desk/controls'
import { refuse } from '../../desk/refusal'
import { nameOf } from '../goods/catalogue'
import { mustBeThere } from '../goods/selling'
import { accountNamed, accountWith, allMembers, type Account } from '../member/members'
import { enter } from '../order/book'
import { newGoodsOrder } from '../order/goodsOrders'
import { payOrder } from '../order/steps'
import { lineAt, type CheckoutForm } from '../ordercreate/basket'
import type { Seller } from '../ordercreate/checkouts'
import { openTill } from '../ordercreate/till'
import { activitiesOf, entryWith, groupPrice, isOver, waresFor, type GroupKind } from './activities'
import { allGroups, groupWith, letWin, membersOf, mustBeOpenTo, openGroup, type Group } from './groups'

function wanted(kind: GroupKind, form: CheckoutForm, member: Account) {
  const { activity, ware } = entryWith(kind, form.number('pintuan_goods_id'))
  if (isOver(activity)) refuse('活动已结束')
  const group = form.number('group_id') ? groupWith(form.number('group_id')) : undefined
  if (group) {
    if (group.activity !== activity) refuse('该团不存在')
    mustBeOpenTo(group, member)
  }
  const size = group?.size ?? (form.text('extend') ? Number(form.json('extend').pintuan_num) : activity.sizes[0]![0])
  if (!activity.sizes.some(([offered]) => offered === size)) refuse('请选择成团人数')
  return { activity, ware, group, size }
}

const seller = (kind: GroupKind): Seller => ({
  basketOf(form, member) {
    const { activity, ware, group, size } = wanted(kind, form, member)
    const num = form.number('num')
    return [lineAt(groupPrice(activity, ware, size, !group), ware, num, () => {
      if (num > activity.buy_num) refuse(`该商品每次最多购买${activity.buy_num}${ware.goods.unit}`)
    })]
  },
  info(form, member) {
    const { size, ware } = wanted(kind, form, member)
    return { pintuan_info: { pintuan_name: `${ware.goods.goods_name} ${size}人团` }, promotion_type_name: kind === 'pinfan' ? '拼团返利' : '拼团' }
  },
  enrol(form, member) {
    const { activity, group, size } = wanted(kind, form, member)
    return { type: kind, id: (group ?? openGroup(activity, size, member)).group_id }
  },
})

openTill('/pintuan', seller('pintuan'))
openTill('/pinfan', seller('pinfan'))

/** Orders one piece in a group for a member, and pays for it. */
function takePlace(member: Account, group: Group, sku_id = 0) {
  const ware = waresFor(group.activity).find(({ sku }) => sku.sku_id === sku_id) ?? waresFor(group.activity)[0]!
  mustBeThere(ware, 1)
  const order = newGoodsOrder(member, [{ ware, num: 1 }])
  const price = groupPrice(group.activity, ware, group.size, !group.begun)
  order.lines[0]!.price = order.pay_money = order.purchase!.money.goods = price
  order.promotion = { type: group.activity.kind, id: group.group_id }
  payOrder(enter(order))
}

/** Demo members without a login. */
const extras = () => allMembers().filter(({ username, mobile, member_type }) => username.startsWith('member') && !mobile && member_type !== 1)

control('group/open', 'Opens a group for a member, and pays for it; without an account a demo member opens it.', {
  kind: ['pintuan', 'pinfan'], pintuan_id: 1, size: 0, account: '',
}, ({ kind, pintuan_id, size, account }) => {
  const activity = activitiesOf(kind).find(one => one.pintuan_id === pintuan_id) ?? refuse('There is no such activity.')
  const group = openGroup(activity, size || activity.sizes[0]![0], account ? accountNamed(account) : extras()[0]!)
  takePlace(accountWith(group.head_id), group)
  return { group_id: group.group_id }
})

control('group/join', 'Lets demo members join a group and pay, or the member whose account is given; 0 is the newest group.', {
  group_id: 0, members: 1, account: '',
}, ({ group_id, members, account }) => {
  const group = group_id ? groupWith(group_id) : allGroups().at(-1) ?? refuse('There is no group.')
  const inside = membersOf(group).map(({ member_id }) => member_id)
  const joining = account ? [accountNamed(account)] : extras().filter(({ member_id }) => !inside.includes(member_id)).slice(0, members)
  for (const member of joining) {
    mustBeOpenTo(group, member)
    takePlace(member, group)
  }
})

control('group/draw', 'Names the members who win the next lots, by accounts with commas between them.', { accounts: 'user' }, ({ accounts }) =>
  void letWin(accounts.split(',').filter(Boolean).map(name => accountNamed(name).member_id)))

glance('group', 'The groups, with the members who have paid for a place.', () => allGroups().map(group => ({
  group_id: group.group_id, kind: group.activity.kind, pintuan_id: group.activity.pintuan_id, goods: nameOf(waresFor(group.activity)[0]!),
  status: { [groupStatus.failed]: 'ran out', [groupStatus.forming]: 'forming', [groupStatus.full]: 'full' }[group.status], size: group.size, members: membersOf(group).map(({ member_id }) => member_id),
  minutes_left: Math.max(0, Math.round((group.end_time - now()) / 60)),
})))
