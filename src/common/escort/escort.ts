/** Tells whether the member is an escort, and draws an escort's attention to the phone. */
import { vibrate } from '@/shell/phone/vibration'
import { store } from '@/store/state'

export const isEscort = () => Number(store.memberInfo?.member_type) === 1

export const isSignedInEscort = () => Boolean(store.token) && isEscort()

/** A short strong vibration, or whatever the phone can do instead. */
export function nudge(): void {
  vibrate('heavy').catch(() => vibrate()).catch(() => {})
}
