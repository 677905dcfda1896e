/** The write-off desk: staff of the stores read the codes of orders that are fetched or used there. */
import type { VerifyInfo, VerifyItem } from '@/types/verify'
import { timeText } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { goodsOf, itemWithCode, leftOf, writeOffItem, writeOffsBy, type CardItem, type WriteOff } from '../cardservice/memberCards'
import { imageOf, nameOf, wareById } from '../goods/catalogue'
import { accountNamed, type Account } from '../member/members'
import { allOrders, orderNumber } from '../order/book'
import { codeOf, writeOff } from '../order/deliver'
import type { Order } from '../order/record'

const desk = remember(() => ({ verifiers: new Set<number>() }))

control('verifier/name', 'Lets a member write off codes, or ends this.', { account: 'user', verifier: ['yes', 'no'] },
  ({ account, verifier }) => {
    const { member_id } = accountNamed(account)
    if (verifier === 'yes') desk.verifiers.add(member_id)
    else desk.verifiers.delete(member_id)
  })

const isVerifier = ({ member_id }: Account) => desk.verifiers.has(member_id)

/** Refuses everybody but verifiers: only they and the buyer may know what a code stands for. */
const mustBeVerifier = (member: Account) => isVerifier(member) || refuse('非核销员无此权限')

const types = { pickup: { name: '订单自提' }, virtualgoods: { name: '虚拟商品' }, cardgoods: { name: '次卡项目' } }
const typeOf = ({ purchase }: Order) => purchase?.delivery.name === 'store' ? 'pickup' : 'virtualgoods'

const orderWithCode = (code: string) => allOrders().find(order => codeOf(order) && codeOf(order) === code) ?? refuse('核销码不存在')

const itemsOf = ({ lines }: Order): VerifyItem[] =>
  lines.map(({ sku_image, sku_name, price, num }) => ({ img: sku_image, name: sku_name, price: moneyText(price), num }))

const useOf = ({ verified }: Order) => ({ verifier_name: verified?.verifier ?? '', verify_time: verified?.time ?? 0 })

/** One use of a card's service. */
const itemOf = ({ sku_id }: CardItem): VerifyItem[] => {
  const ware = wareById(sku_id)!
  return [{ img: imageOf(ware), name: nameOf(ware), price: moneyText(ware.sku.cents), num: 1 }]
}
const usedBy = (used?: WriteOff) => ({ verifier_name: used?.verifier ?? '', verify_time: used?.time ?? 0 })

function cardInfo({ item, used }: NonNullable<ReturnType<typeof itemWithCode>>, code: string): VerifyInfo {
  const left = leftOf(item)
  return {
    item_array: itemOf(item), verify_type_name: types.cardgoods.name, is_verify: used ? 1 : 0, ...usedBy(used),
    remark_array: [
      { title: '核销码', value: code }, { title: '所属次卡', value: goodsOf(item.card).goods_name },
      { title: '剩余次数', value: Number.isFinite(left) ? `${left}次` : '不限次' },
    ],
  }
}

shop.forMember('/api/verify/checkisverifier', (_, member) => isVerifier(member) ? 1 : 0)

shop.forMember('/api/verify/verifyInfo', (form, member) => {
  mustBeVerifier(member)
  const code = form.text('verify_code').trim()
  const ofCard = itemWithCode(code)
  if (ofCard) return cardInfo(ofCard, code)
  const order = orderWithCode(code)
  return {
    item_array: itemsOf(order), verify_type_name: types[typeOf(order)].name, is_verify: order.verified ? 1 : 0, ...useOf(order),
    remark_array: [
      { title: '核销码', value: codeOf(order) }, { title: '订单编号', value: orderNumber(order) }, { title: '下单时间', value: timeText(order.times[0]!) },
      ...order.buyer_message ? [{ title: '买家留言', value: order.buyer_message }] : [],
    ],
  }
})

shop.forMember('/api/verify/verify', (form, member) => {
  mustBeVerifier(member)
  const code = form.text('verify_code').trim()
  const ofCard = itemWithCode(code)
  if (ofCard?.used) refuse('该核销码已使用')
  if (ofCard) writeOffItem(ofCard.item, member)
  else writeOff(orderWithCode(code), member.nickname, member.member_id)
})

shop.forMember('/api/verify/getVerifyType', (_, member) => mustBeVerifier(member) && types)

shop.forMember('/api/verify/lists', (form, member) => {
  mustBeVerifier(member)
  if (form.text('verify_type') === 'cardgoods') {
    return pageOf(writeOffsBy(member).reverse().map(used => ({ verify_code: used.code, item_array: itemOf(used.item), ...usedBy(used) })), form)
  }
  const found = allOrders().filter(order => order.verified?.member_id === member.member_id && typeOf(order) === form.text('verify_type'))
  return pageOf(found.reverse().sort((one, other) => other.verified!.time - one.verified!.time)
    .map(order => ({ verify_code: codeOf(order), item_array: itemsOf(order), ...useOf(order) })), form)
})
