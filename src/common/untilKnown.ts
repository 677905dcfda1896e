import { TIMEOUT } from '@/shell/phone/http'
import { serverTime } from './serverClock'
import { showToast } from './toast'

const LOOK_AGAIN = 3000

/**
 * Finds out what became of a request whose answer got lost, and which was sent at `sent` by `serverTime`. `look` asks the shop
 * for the result: null means none yet, which is final once the request can't be on its way any more; undefined means that the
 * shop couldn't be asked.
 */
export async function untilKnown<Found>(sent: number, look: () => Promise<Found | null | undefined>): Promise<Found | null | undefined> {
  for (let told = false; ; told = true) {
    const found = await look()
    // A time that lies ahead comes from a phone's clock that has been put right since.
    sent = Math.min(sent, serverTime())
    if (found !== null || (serverTime() - sent) * 1000 > TIMEOUT) return found
    if (!told) showToast({ title: '正在确认结果，请稍候', duration: 3000 })
    await new Promise(resolve => setTimeout(resolve, LOOK_AGAIN))
  }
}
