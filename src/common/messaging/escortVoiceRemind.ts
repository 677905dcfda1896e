/** Tells an escort of new companion orders: the shop pushes them, and a poll finds what no push brought. */
import { loginNumber, setMemberInfo, store } from '@/store/state'
import type { ApiResponse } from '@/types/api'
import type { EscortNewOrder } from '@/types/escortOrder'
import type { CategorySwitches, Member } from '@/types/member'
import { askForMember, audience, oneAtATime } from './background'
import { isEscort, isSignedInEscort } from './escort'
import { announce } from './escortAnnouncements'
import {
  getCategoryVoicePrefs, getOrderRemindPrefs, saveCategoryVoicePrefs, saveOrderRemindPrefs,
  syncCategoryVoicePrefsFromMember, syncOrderRemindPrefsFromMember,
} from './escortRemindPrefs'
import { isIMSocketReady, onEscortNewOrder as onPushedOrder } from './imHub'
import { raise, recall } from './memberMemory'
import { sendRequest } from '../request'

const POLL_BESIDE_SOCKET = 120_000
const POLL_ALONE = 20_000
const CHECK = '/api/order/voiceRemindCheck'

const pages = audience<EscortNewOrder[]>()
/** Pages that show open orders. */
export const onEscortNewOrder = pages.join

let unbind: (() => void) | undefined

export function bindEscortOrderWs(): void {
  if (isSignedInEscort()) unbind ??= onPushedOrder(hear)
}

export function unbindEscortOrderWs(): void {
  unbind?.()
  unbind = undefined
}

function hear(order: EscortNewOrder): void {
  if (!isEscort() || !order.order_id) return
  pages.tell([order])
  if (isWanted(order)) announce(order)
  raise('escort_voice_last_order_id', order.order_id)
}

/** Some order could be announced. */
function isActive(): boolean {
  const { escort_order_remind, designated_voice_remind } = getOrderRemindPrefs()
  const anyGame = Object.values(getCategoryVoicePrefs()).includes(1)
  return isSignedInEscort() && Boolean(designated_voice_remind || (escort_order_remind && anyGame))
}

function isWanted({ type, category_id }: EscortNewOrder): boolean {
  const { escort_order_remind, designated_voice_remind } = getOrderRemindPrefs()
  if (type === 'designated') return designated_voice_remind === 1
  const switches = getCategoryVoicePrefs()
  return escort_order_remind === 1 && String(category_id ?? '').split(',').some(id => switches[id.trim()] === 1)
}

// The poll

/** The login that the poll loop was started for. */
let watchedLogin: number | undefined
let nextPoll: ReturnType<typeof setTimeout> | undefined

export const pollOnce = oneAtATime(async () => {
  if (!isActive()) return
  const reply = await askForMember(CHECK, { last_order_id: recall('escort_voice_last_order_id'), limit: 10 })
  if (!reply) return
  const list = Array.isArray(reply.list) ? reply.list : []
  list.forEach(announce)
  raise('escort_voice_last_order_id', reply.max_order_id)
  if (list.length) pages.tell(list)
})

function watch(): void {
  clearTimeout(nextPoll)
  watchedLogin = loginNumber()
  nextPoll = setTimeout(watch, isIMSocketReady() ? POLL_BESIDE_SOCKET : POLL_ALONE)
  void pollOnce()
}

export function stopEscortVoiceRemind(): void {
  watchedLogin = undefined
  clearTimeout(nextPoll)
}

/** Orders that appeared while nobody watched are never announced: the watch begins at the newest one. */
const watchFromNow = oneAtATime(async () => {
  const login = loginNumber()
  const reply = await askForMember(CHECK, { last_order_id: recall('escort_voice_last_order_id'), reset: 1 })
  if (login !== loginNumber()) return
  raise('escort_voice_last_order_id', reply?.max_order_id)
  if (watchedLogin !== login) watch()
})

/** At the start and after a login. */
export function bootstrapEscortVoiceRemind(member?: Member | null): void {
  if (member) syncCategoryVoicePrefsFromMember(member)
  resumeEscortVoiceRemind()
}

/** Each time the client or an escort's page comes to the front. */
export function resumeEscortVoiceRemind(): void {
  bindEscortOrderWs()
  if (isActive()) void watchFromNow()
  else stopEscortVoiceRemind()
}

/** After a switch has changed. */
export function refreshEscortVoiceRemind(): void {
  if (!isActive()) stopEscortVoiceRemind()
  else if (watchedLogin !== loginNumber()) void watchFromNow()
}

// Switches that the shop keeps

type Reply<Data> = Promise<ApiResponse<Data> | null>

const lost = () => null

const switchNames = ['category_voice_remind', 'escort_order_remind', 'designated_order_remind', 'designated_voice_remind'] as const

/** Takes over the shop's switches; null when the shop can't be reached. */
export async function fetchMemberVoicePrefs(): Reply<Member> {
  if (!store.token) return null
  const login = loginNumber()
  const reply = await sendRequest({ url: '/api/member/info', async: false, quiet: true }).catch(lost)
  if (reply && reply.code >= 0 && reply.data && login === loginNumber()) {
    syncCategoryVoicePrefsFromMember(reply.data)
    syncOrderRemindPrefsFromMember(reply.data)
    noteInMember(Object.fromEntries(switchNames.map(name => [name, reply.data[name]])))
    refreshEscortVoiceRemind()
  }
  return reply
}

/** On the phone the switches change at once. */
export async function saveCategoryVoiceRemindToServer(switches: CategorySwitches): Reply<Partial<Member>> {
  const login = loginNumber()
  const merged = saveCategoryVoicePrefs(switches)
  const category_voice_remind = JSON.stringify(merged)
  const reply = await sendRequest({ url: '/api/member/setCategoryVoiceRemind', data: { category_voice_remind }, async: false, quiet: true }).catch(lost)
  if (reply?.code === 0 && login === loginNumber()) {
    noteInMember({ category_voice_remind: syncCategoryVoicePrefsFromMember(reply.data) })
    refreshEscortVoiceRemind()
  }
  return reply
}

export async function saveDesignatedVoiceRemindToServer(on: boolean): Reply<unknown> {
  const designated_voice_remind = on ? 1 : 0
  saveOrderRemindPrefs({ designated_voice_remind })
  const reply = await sendRequest({ url: '/api/member/setOrderRemindSwitch', data: { designated_voice_remind }, async: false, quiet: true }).catch(lost)
  if (reply) refreshEscortVoiceRemind()
  return reply
}

/** The next start reads the switches from the remembered record. */
function noteInMember(switches: Partial<Member>): void {
  if (store.memberInfo) setMemberInfo({ ...store.memberInfo, ...switches })
}
