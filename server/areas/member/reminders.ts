/** The reminders that escorts switch on and off. */
import type { CategorySwitches, Flag } from '@/types/member'
import type { Account } from './members'
import { shop } from '../../desk/shop'

const switches = ['escort_order_remind', 'designated_order_remind', 'designated_voice_remind'] as const

const flag = (value: unknown): Flag => Number(value) > 0 ? 1 : 0

export const switchesOf = (escort: Account): CategorySwitches => JSON.parse(String(escort.category_voice_remind) || '{}')

shop.forMember('/api/member/setOrderRemindSwitch', (form, escort) => {
  for (const name of switches) if (form.has(name)) escort[name] = flag(form.number(name))
})

shop.forMember('/api/member/setCategoryVoiceRemind', (form, escort) => {
  const chosen = Object.entries(form.json('category_voice_remind')).map(([id, value]) => [id, flag(value)])
  const merged = { ...switchesOf(escort), ...Object.fromEntries(chosen) }
  escort.category_voice_remind = JSON.stringify(merged)
  return { category_voice_remind: merged }
})
