/**
 * What a buying page hands to a checkout, and how far that has come. A record with the serial of its progress has its order
 * already, and one with an order `underWay` was sent without hearing what became of it.
 */
import { getStorage, setStorage } from '@/shell/phone/storage'
import { store } from '@/store/state'
import type { CheckoutFields } from '@/types/checkout'
import { recordOf } from '../values/json'
import type { Chosen } from './checkoutKind'

interface Progress {
  /** Whose order it is: the phone may be in other hands by now. */
  member_id?: number
  /** Empty for an order without a bill. */
  out_trade_no?: string
  underWay?: Chosen
}

export function readHandOff(key: string) {
  const { progress = {}, ...bought } = recordOf<{ progress?: Progress } & CheckoutFields>(getStorage(key))
  const { member_id, out_trade_no, underWay } = progress
  const isOwn = !member_id || !store.memberInfo || member_id === store.memberInfo.member_id
  return { ...isOwn && { out_trade_no, underWay }, bought }
}

/** What a buying page hands over. The same order, sent before without hearing of it, goes on there instead of being made twice. */
export function handOver(key: string, order: object): void {
  const { underWay, bought } = readHandOff(key)
  if (!underWay || JSON.stringify(bought) !== JSON.stringify(order)) setStorage(key, order)
}

/** The record stays for the whole checkout, so that a reload knows of it. */
export const noteProgress = (key: string, progress: Progress) =>
  setStorage(key, { ...readHandOff(key).bought, progress: { ...progress, member_id: store.memberInfo?.member_id } })

/** What the member has said at the checkout itself stays as well. */
export const noteChoice = (key: string, choice: CheckoutFields) => setStorage(key, { ...recordOf(getStorage(key)), ...choice })
