/** The pay lock: a page holds it from a confirmation until its outcome, and pays nothing else meanwhile. */
import { readonly, ref } from 'vue'
import { hideLoading, showLoading } from '@/shell/screen/overlays'
import { showToast } from '../toast'

/** How long the loading sign covers the page at most. */
const INDICATOR = 10_000

/** `payFail` is called when the lock opens without a payment. */
export function usePayLock(payFail: (() => void) | undefined) {
  const paying = ref(false)

  /** Counts the payments: whatever an earlier one still waits for is dropped. */
  let turn = 0
  /** Returns a function that tells whether the present payment still is that of now. */
  function present(): () => boolean {
    const mine = turn
    return () => mine === turn
  }

  type Timer = ReturnType<typeof setTimeout>
  let timers: Timer[] = []
  /** Runs something later, unless the payment has ended by then. */
  function later(run: () => unknown, wait: number): Timer {
    const timer = setTimeout(run, wait)
    timers.push(timer)
    return timer
  }

  let indicator: Timer
  function indicate(): void {
    showLoading({ title: '支付中...', mask: true })
    indicator = setTimeout(hideLoading, INDICATOR)
  }
  function indicateNoMore(): void {
    clearTimeout(indicator)
    hideLoading()
  }

  /** Ends what the payment waits for. The lock stays as it is. */
  function end(): void {
    turn++
    timers.forEach(clearTimeout)
    timers = []
    indicateNoMore()
  }

  function close(): void {
    end()
    paying.value = true
  }
  function release(): void {
    end()
    paying.value = false
  }

  /** Opens the lock after an attempt that has ended without a payment. */
  function abort(message?: string): void {
    if (!paying.value) return
    release()
    if (message) showToast({ title: message })
    payFail?.()
  }

  return { paying: readonly(paying), present, later, indicate, indicateNoMore, end, close, release, abort }
}
