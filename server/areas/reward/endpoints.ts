import { shop } from '../../desk/shop'
import { tipsOf } from './tips'

/** With `reset` the escort only asks where his tips stand now. */
shop.forMember('/api/reward/remindCheck', (form, escort) => {
  const all = tipsOf(escort)
  const unseen = form.number('reset') ? [] : all.filter(tip => tip.pay_time > form.number('last_time'))
  const list = unseen.slice(0, form.number('limit') || 10)
  return { list, max_time: (unseen.length > list.length ? list : all).at(-1)?.pay_time ?? 0 }
})
