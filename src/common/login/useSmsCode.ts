import { onScopeDispose, reactive } from 'vue'
import { now } from '@/shell/phone/clock'
import { tellWhy, type Reply } from '../ask'

const SMS_WAIT = 120

/** A code by text message, and the wait until the next one may be sent. `whenIdle` runs at the end of each wait. */
export function useSmsCode(whenIdle = () => {}) {
  const sms = reactive({
    /** Counts down; 120 while idle. */
    seconds: SMS_WAIT,
    /** From the request for a code until the next one may be sent. */
    waiting: false,
    send,
    start,
    reset,
  })
  let timer: ReturnType<typeof setInterval> | undefined
  let gone = false

  /** Asks for a code, and promises the key that goes back to the shop with it. If that fails, there is neither a key nor a wait. */
  async function send(ask: () => Promise<Reply<{ key?: string } | null>>): Promise<string | undefined> {
    if (sms.waiting) return undefined
    sms.waiting = true
    const reply = await ask()
    const key = reply.data?.key
    if (key) start()
    else reset()
    if (!key) tellWhy(reply)
    return key
  }

  /** Starts the countdown. `send` calls it when the code is on its way; a form that counts from the tap on calls it itself. */
  function start(): void {
    if (timer || gone) return
    sms.waiting = true
    // By the clock, since a phone in a pocket drops ticks.
    const end = now() + SMS_WAIT * 1000
    timer = setInterval(() => {
      sms.seconds = Math.round((end - now()) / 1000)
      if (sms.seconds <= 0) reset()
    }, 1000)
  }

  function reset(): void {
    stop()
    sms.seconds = SMS_WAIT
    sms.waiting = false
    if (!gone) whenIdle()
  }

  function stop(): void {
    clearInterval(timer)
    timer = undefined
  }

  onScopeDispose(() => {
    gone = true
    stop()
  })

  return sms
}
