/** Values that the phone keeps for one member. The next member who logs in on it doesn't get them. */
import { getStorage, removeStorage, setStorage } from '@/shell/phone/storage'
import { store } from '@/store/state'
import type { CategorySwitches, OrderRemindPrefs } from '@/types/member'

const blank = {
  /** The newest chat message up to which all have arrived. */
  im_last_message_id: 0,
  /** Texts that the member has begun to write, by the chat that they are for. */
  chat_drafts: {} as Readonly<Record<string, string>>,
  /** The newest order id that the shop has sent in answer to a poll. */
  escort_voice_last_order_id: 0,
  escort_voice_played_ids: [] as readonly number[],
  escort_order_remind_prefs: {} as Partial<OrderRemindPrefs>,
  category_voice_remind_prefs: {} as CategorySwitches,
  escort_subscribe_authorized: 0,
  /** The shop's time of the newest tip that has been accounted for. */
  escort_reward_last_time: 0,
  escort_reward_shown_ids: [] as readonly number[],
}
export type Memory = typeof blank

const OWNER = 'remembered_member'

export const memberId = () => Number(store.memberInfo?.member_id) || 0

/** A value that is missing or of another kind reads as blank. */
export function recall<Key extends keyof Memory>(key: Key): Memory[Key] {
  const value = isMine() ? getStorage(key) : ''
  return value && kindOf(value) === kindOf(blank[key]) ? value : blank[key]
}

/** Nothing is kept while nobody is logged in. */
export function keep<Key extends keyof Memory>(key: Key, value: Memory[Key]): void {
  const member = memberId()
  if (!member) return
  if (!isMine()) for (const old of Object.keys(blank)) removeStorage(old)
  setStorage(OWNER, member)
  setStorage<string>(key, value)
}

/** Stores a mark that only ever rises. */
export function raise(key: 'im_last_message_id' | 'escort_reward_last_time', value: unknown): void {
  if (Number(value) > recall(key)) keep(key, Number(value))
}

/** Notes an id as the newest of at most 200. */
export function noteId(key: 'escort_voice_played_ids' | 'escort_reward_shown_ids', id: number): void {
  keep(key, [...recall(key).filter(known => known !== id), id].slice(-200))
}

/** Values that were stored without an owner belong to the first member who logs in. */
function isMine(): boolean {
  const owner = getStorage(OWNER)
  return owner === '' || owner === memberId()
}

const kindOf = (value: unknown) => Array.isArray(value) ? 'list' : typeof value
