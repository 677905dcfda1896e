/** What an escort wants to be told of, and the orders that he has not heard of yet. */
import type { CategorySwitches, Flag } from '@/types/member'
import { newestOrder, noticesAfter, switchesOf } from '../orderNotices'
import { refuse } from '../refusal'
import { shop } from '../shop'

const switches = ['escort_order_remind', 'designated_order_remind', 'designated_voice_remind'] as const

const flag = (value: unknown): Flag => Number(value) > 0 ? 1 : 0

shop.forMember('/api/member/setOrderRemindSwitch', (form, escort) => {
  for (const name of switches) if (form.has(name)) escort[name] = flag(form.number(name))
})

shop.forMember('/api/member/setCategoryVoiceRemind', (form, escort) => {
  const chosen = Object.entries(categories(form.text('category_voice_remind'))).map(([id, value]) => [id, flag(value)])
  const merged = { ...switchesOf(escort), ...Object.fromEntries(chosen) }
  escort.category_voice_remind = JSON.stringify(merged)
  return { category_voice_remind: merged }
})

function categories(text: string): CategorySwitches {
  try {
    return Object(JSON.parse(text))
  } catch {
    return refuse('分类设置有误')
  }
}

/** With `reset` the escort only asks where the orders stand now. */
shop.forMember('/api/order/voiceRemindCheck', (form, escort) => {
  if (escort.member_type !== 1) refuse('仅陪玩师可用')
  const unheard = form.number('reset') ? [] : noticesAfter(form.number('last_order_id'), escort)
  const list = unheard.slice(0, form.number('limit') || 10)
  return { list, max_order_id: unheard.length > list.length ? list.at(-1)?.order_id : newestOrder() }
})
