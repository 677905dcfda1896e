/** The phone of an escort who waits for orders: all that it does by the clock ends with each test. */
import { afterEach, beforeEach, vi } from 'vitest'
import { stopEscortVoiceRemind, unbindEscortOrderWs } from '@/common/escort/newOrders'
import { resetIM } from '@/common/messaging/imHub'
import { setMemberInfo } from '@/store/state'

export function useEscortPhone() {
  beforeEach(() => {
    vi.useFakeTimers()
    vi.spyOn(console, 'info').mockImplementation(() => {})
  })
  afterEach(() => {
    setMemberInfo(null)
    stopEscortVoiceRemind()
    unbindEscortOrderWs()
    resetIM()
    vi.useRealTimers()
  })
}
