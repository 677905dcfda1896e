import { today } from '../../desk/clock'
import { shop } from '../../desk/shop'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { accountWith } from '../member/members'
import { gifts, orderTip, tipsOf } from './tips'

/** With `reset` the list is empty. The escort's phone only wants the time of the newest tip, to ask from there on. */
shop.forMember('/api/reward/remindCheck', (form, escort) => {
  const all = tipsOf(escort)
  const unseen = form.number('reset') ? [] : all.filter(tip => tip.pay_time > form.number('last_time'))
  const list = unseen.slice(0, form.number('limit') || 10)
  return { list, max_time: (unseen.length > list.length ? list : all).at(-1)?.pay_time ?? 0 }
})

shop.forAnyone('/api/reward/giftList', () => gifts.map(({ cents, ...gift }) => ({ ...gift, price: moneyText(cents) })))

shop.forMember('/api/reward/create', (form, member) => {
  const escort = accountWith(form.number('escort_member_id'))
  if (escort === member) refuse('不能打赏自己')
  if (escort.member_type !== 1) refuse('未找到打赏对象')
  return orderTip(member, escort, gifts.find(({ id }) => id === form.number('gift_id')) ?? refuse('该礼物已下架'))
})

shop.forEscort('/api/reward/incomeList', (form, escort) => {
  const tips = tipsOf(escort).reverse()
  const sum = (some: typeof tips) => moneyText(some.reduce((cents, { escort_amount }) => cents + Math.round(Number(escort_amount) * 100), 0))
  return {
    list: pageOf(tips, form).list, total_amount: sum(tips), total_count: tips.length,
    today_amount: sum(tips.filter(({ pay_time }) => pay_time >= today())),
  }
})
