/** Orders by form: a member asks one escort, or all of them, for their time. */
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { games } from '../goodscategory/games'
import { enter } from '../order/book'
import { newCompanionOrder } from '../order/record'
import { billOf } from '../order/steps'
import { serialOf } from '../pay/bills'
import { escortsFor } from '../store/escorts'

/** A plain number above 0 with at most two decimals. */
function amount(text: string, name: string): number {
  if (!/^\d{1,6}(\.\d{1,2})?$/.test(text) || !Number(text)) refuse(`请填写正确的${name}`)
  return Number(text)
}

shop.forMember('/api/ordercreate/publish', (form, member) => {
  const { category_id } = form.pick('category_id', games)
  const [hours, price] = [amount(form.text('hour'), '小时数'), amount(form.text('price'), '单价金额')]
  const chosen = form.text('store_id')
  const escort = chosen ? escortsFor(category_id).find(({ member_id }) => String(member_id) === chosen) ?? refuse('所选陪玩师不提供该游戏，请重新选择') : undefined
  if (escort === member) refuse('不能指定自己')
  const order = newCompanionOrder({
    member_id: member.member_id, category_id, hours, price: Math.round(price * 100), name: member.nickname,
    goods_dailian_id: escort?.member_id ?? 0, sex: form.number('sex'), buyer_message: form.text('remark').trim().slice(0, 200),
  })
  if (!order.pay_money) refuse('订单金额过低，请修改小时数或单价')
  return serialOf(billOf(enter(order)))
})
