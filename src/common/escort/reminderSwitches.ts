/** The phone's copy of the switches for new orders: which of them the escort wants to hear of. */
import type { CategorySwitches, Flag, Member, OrderRemindPrefs } from '@/types/member'
import { keep, recall } from '../messaging/memberMemory'

const flag = (value: unknown): Flag => Number(value) > 0 ? 1 : 0
/** A switch that was never touched is on. */
const onUnlessOff = (value: unknown): Flag => flag(value ?? 1)

export function getOrderRemindPrefs(): OrderRemindPrefs {
  const stored = recall('escort_order_remind_prefs')
  return {
    designated_order_remind: onUnlessOff(stored.designated_order_remind),
    escort_order_remind: onUnlessOff(stored.escort_order_remind),
    designated_voice_remind: onUnlessOff(stored.designated_voice_remind),
  }
}

export function saveOrderRemindPrefs(switches: Partial<OrderRemindPrefs>): OrderRemindPrefs {
  const merged = { ...getOrderRemindPrefs(), ...switches }
  keep('escort_order_remind_prefs', merged)
  return merged
}

export function getRemindSwitchState() {
  const prefs = getOrderRemindPrefs()
  return {
    designatedOrderRemind: prefs.designated_order_remind > 0,
    escortOrderRemind: prefs.escort_order_remind > 0,
    designatedVoiceRemind: prefs.designated_voice_remind > 0,
  }
}

/** Takes over the switches that the record carries. */
export function syncOrderRemindPrefsFromMember(member: Partial<Member> | null | undefined): OrderRemindPrefs {
  if (!member) return getOrderRemindPrefs()
  return saveOrderRemindPrefs({
    ...'designated_order_remind' in member && { designated_order_remind: flag(member.designated_order_remind) },
    ...'escort_order_remind' in member && { escort_order_remind: flag(member.escort_order_remind) },
    ...'designated_voice_remind' in member && { designated_voice_remind: onUnlessOff(member.designated_voice_remind) },
  })
}

export const getCategoryVoicePrefs = (): CategorySwitches => recall('category_voice_remind_prefs')

export function saveCategoryVoicePrefs(switches: CategorySwitches): CategorySwitches {
  const merged = { ...getCategoryVoicePrefs(), ...switches }
  keep('category_voice_remind_prefs', merged)
  return merged
}

export function syncCategoryVoicePrefsFromMember(member: Partial<Member> | null | undefined): CategorySwitches {
  return saveCategoryVoicePrefs(categorySwitches(member?.category_voice_remind))
}

function categorySwitches(stored: unknown): CategorySwitches {
  try {
    const switches: unknown = typeof stored === 'string' ? JSON.parse(stored) : stored
    return typeof switches === 'object' && !Array.isArray(switches)
      ? Object.fromEntries(Object.entries({ ...switches }).map(([game, on]) => [game, flag(on)]))
      : {}
  } catch {
    return {}
  }
}
