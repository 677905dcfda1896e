/**
 * Pays what a member has confirmed, one payment at a time, and nothing twice. Only the shop knows how a payment has ended: answers get
 * lost on their way from the shop as well as from the phone.
 */
import { onScopeDispose, readonly, ref } from 'vue'
import type { ShellFailure } from '@/shell/failure'
import { hideLoading, showLoading, showModal, type Modal } from '@/shell/screen/overlays'
import { onShow, usePage } from '@/shell/page'
import { requestPayment } from '@/shell/phone/platformPayment'
import { setStorage } from '@/shell/phone/storage'
import { inForeground } from '@/shell/phone/system'
import type { Flag } from '@/types/member'
import type { PayInfo, PayTypeCode, PlatformPayment } from '@/types/payment'
import { serverNow } from '../serverClock'
import { showToast } from '../toast'
import { useStage, type Still } from '../useStage'
import { toCents } from '../values/cents'
import { attemptsFor, dismiss, forget, isNoted, isSameBill, isShown, mayArrive, newAttempt, note, noteResultShown, type Attempt } from './attempts'
import { firstPaid, isPaid } from './bill'
import { spend, useConsent, type Consent } from './consent'
import { newsIn, tell, tellRefund, traceOf, type Trace } from './refunds'
import { useBill } from './useBill'

/** How long the pay lock holds, and a confirmation waits for its bill, in milliseconds. */
export const PATIENCE = 30_000
/** If the next page hasn't opened so long after a payment, it has failed to open. */
const LEAVING = 5000
const ASK_AGAIN = 2000
const MOST_REQUESTS = 120

/**
 * How long a payment that the phone has made may take to reach the shop before the member is told that it is missing. The loading sign covers
 * the page no longer than that.
 */
const CONFIRMATION = 15_000

const UNKNOWN = '暂时无法确认支付结果，请稍后再试'
const unconfirmed = (name: string) => `${name || '上一笔'}付款确认中，请勿重复支付`

/** The platform is still at work on an earlier payment of the same serial. */
const isDuplicatePaymentError = (message: string) => /in progress/i.test(message)

/** Messages for a payment that has ended without money. */
const usualWords = {
  cancelled: '您已取消支付',
  refused: '支付失败',
  failed: (reason: string): Partial<Modal> => ({ content: `支付失败,失败原因: ${reason}` }),
}

interface Options {
  /**
   * Called when the bill is paid and the member sees the page. The pay lock stays closed; a page that isn't left calls `stay`.
   * `about` is the page's own data from the note of this payment.
   */
  paid: (bill: PayInfo, about?: Attempt['about']) => void
  /** Called when paying has ended without a payment. */
  payFail?: () => void
  words?: Partial<typeof usualWords>
  /** Whether the phone's reason for a failure means that the member has cancelled, for phones that say so in unusual words. */
  isCancelled?: (reason: string) => boolean
  /** Names what is paid for, where each confirmation makes another bill. */
  subject?: () => string
  /** Reads the terms and choices that the member confirms. If they change, the member has to confirm again. */
  shown?: () => unknown
}

/** A bill, and how the member pays it: without a type from the balance alone. */
interface Choice {
  bill: PayInfo
  pay_type: PayTypeCode | ''
  is_balance?: Flag
  about?: Attempt['about']
  /** The cents that the member has read, for a bill that was only made now. If it asks for another amount, the member decides. */
  read?: number
  /** Says in that question what has changed. */
  change?: string
}

/**
 * Promises the bill, which it loads with `load`, and the way to pay it. If there is nothing to pay, it may promise the reason as a text, or
 * null if the shop has no such bill.
 */
type Prepare = (load: (out_trade_no: string) => Promise<PayInfo | null | undefined>, consent: Consent) => Promise<Choice | string | null | undefined>

export function usePaymentCore({ subject, shown, paid, payFail, words, isCancelled }: Options) {
  const { cancelled: CANCELLED, refused: REFUSED, failed } = { ...usualWords, ...words }
  const page = usePage()
  const consents = useConsent(() => shown?.())
  const stage = useStage()
  const { payInfo, load, billOf, changeSerial } = useBill()

  /** The pay lock: while it is closed, another confirmation doesn't count. */
  const paying = ref(false)
  /** The payment that the member has confirmed, until they see how it has ended. */
  let current: Attempt | undefined
  /** Whether the shop was asked to take the money. The attempt gets its serial then. */
  const hasBegun = ({ out_trade_no }: Attempt) => out_trade_no !== ''
  /** The bill whose result this page has opened. */
  let opened: PayInfo | undefined

  let lockTimer: ReturnType<typeof setTimeout>
  function lock(): void {
    paying.value = true
    showLoading({ title: '支付中...', mask: true })
    stage.later(hideLoading, CONFIRMATION)
    startLockTimer()
  }
  function startLockTimer(): void {
    clearTimeout(lockTimer)
    lockTimer = stage.later(() => current && hasBegun(current) ? paying.value = false : abortAndFollow(), PATIENCE)
  }

  /** Whether a payment is under way. If so, the member is told to wait for it. */
  function isLocked(): boolean {
    if (paying.value) showToast({ title: '支付处理中，请稍候…' })
    return paying.value
  }

  /** Shows a message or a question about a payment. It closes by itself once that payment has reached the shop. */
  const showMessage = (words: Partial<Modal>) =>
    showModal({ title: '提示', ...words, until: new Promise<void>(resolve => (closeMessage = resolve)) })
  let closeMessage = () => {}

  /** Stops the pay lock from running out while the member thinks. */
  async function question(content: string, confirmText = '确定'): Promise<boolean> {
    hideLoading()
    clearTimeout(lockTimer)
    const { confirm } = await showMessage({ content, confirmText })
    if (confirm) startLockTimer()
    return confirm
  }

  /** Drops all that the page waits for. A payment that was begun is still noted. */
  function release(): void {
    if (current) {
      hideLoading()
      if (!hasBegun(current)) forget(current)
    }
    stage.end()
    follower.end()
    paying.value = false
    current = undefined
  }

  /** Ends paying without a payment. */
  function abort(message?: string): void {
    const fails = current !== undefined
    release()
    if (!fails) return
    if (message) showToast({ title: message })
    payFail?.()
  }
  /** The same, but an earlier payment may still arrive. */
  function abortAndFollow(message?: string): void {
    abort(message)
    follow()
  }
  function fail(message?: string): never {
    abortAndFollow(message)
    return stage.stop()
  }

  /** Pays what the member has just confirmed, once no earlier payment for it is open any more. */
  async function pay(prepare: Prepare): Promise<void> {
    if (isLocked()) return
    const consent = consents.give()
    release()
    opened = undefined
    current = newAttempt(subject?.())
    await stage.begin(async still => {
      lock()
      setStorage('pay_flag', 1)
      if (subject) {
        await checkEarlier(still, consent, attemptsFor(subject()))
        // Noted before there is a bill, so that other tabs ask first.
        note({ ...current!, since: serverNow() })
      }
      const choice = await still(prepare(out_trade_no => still(load(out_trade_no)), consent))
      if (!choice || typeof choice === 'string') return fail(choice === null ? '未获取到支付信息！' : choice)
      const { read, change = '支付金额已变为', ...way } = choice
      const { bill, pay_type } = way
      if (isPaid(bill)) return succeed(bill)
      const isAsRead = read === undefined || read === toCents(bill.pay_money)
      if (!isAsRead && !await still(question(`${change}${bill.pay_money}元，是否继续支付？`))) return fail()
      // The platform takes one payment a serial, and the shop settles a bill once.
      const isAnother = (earlier: Attempt) => earlier.out_trade_no !== bill.out_trade_no || earlier.pay_type !== pay_type || earlier.phone === 'paid'
      await checkEarlier(still, consent, attemptsFor(bill), isAnother)
      await take(still, consent, way)
    })
  }

  /**
   * Returns if paying is safe. Opens the result of an earlier payment that has reached the shop, and asks first if one may still arrive.
   * An attempt that isn't `isAnother` would count as one with the present one.
   */
  async function checkEarlier(still: Still, consent: Consent, earlier: Attempt[], isAnother = (_: Attempt) => true): Promise<void> {
    await stopIfPaid(still, earlier)
    const others = earlier.filter(isAnother)
    const awaited = others.find(mayArrive)
    if (awaited) await askToPayAgain(still, consent, awaited)
    dismiss(others)
  }

  async function askToPayAgain(still: Still, consent: Consent, earlier: Attempt): Promise<void> {
    const name = await stopIfRefunded(still, earlier)
    if (!consent.isUnchanged()) return fail()
    follow()
    if (!await still(question(`${unconfirmed(name)}。再次支付可能会付两次款，确定继续吗？`, '仍要支付'))) return fail()
    follower.end()
    // The payment may have reached the shop while the member was thinking.
    await stopIfPaid(still, [earlier])
    await stopIfRefunded(still, earlier)
  }

  /** Promises how a message names this payment. If the shop has refunded it, the member reads that first. */
  async function stopIfRefunded(still: Still, attempt: Attempt): Promise<string> {
    const trace = await still(traceOf(attempt))
    if (!newsIn(trace)) return trace.name
    tellMissing(attempt, trace)
    return stage.stop()
  }

  /** Opens the result if one of these payments has reached the shop. Gives up if the shop can't be reached. */
  async function stopIfPaid(still: Still, attempts: Attempt[]): Promise<void> {
    const paidAttempt = await still(firstPaid(attempts))
    if (paidAttempt === null) return
    const bill = paidAttempt && await still(billOf(paidAttempt))
    if (!bill) return fail(UNKNOWN)
    succeed(bill)
    return stage.stop()
  }

  /** Asks the shop to take the money. */
  async function take(still: Still, consent: Consent, { bill, about, ...way }: Choice, hasNewSerial = false): Promise<void> {
    if (!consent.isUnchanged()) return fail()
    const { out_trade_no, order_id } = bill
    const attempt = current = note({ ...current!, out_trade_no, order_id, pay_type: way.pay_type, about, since: serverNow() })
    const reply = await still(spend(consent, '/api/pay/pay', { out_trade_no, ...way }, 'quiet'))
    if (reply.outcome === 'lost') {
      await stopIfPaid(still, [attempt])
      // A payment from the balance may still be on its way to the shop.
      if (!mayArrive(attempt)) forget(attempt)
      return fail('支付未完成，请重试')
    }
    if (reply.data?.pay_success) return succeed(bill)
    if (reply.data?.data) return payOnPhone(consent, attempt, reply.data.data)
    if (isDuplicatePaymentError(reply.message)) return follow()
    forget(attempt)
    current = { ...attempt, out_trade_no: '' }
    // The login has ended, or the shop has yet to tell which member it belongs to.
    if (reply.outcome === 'refused' && reply.told) return fail(reply.message)
    // The platform takes one amount a serial, and may know this one by another amount.
    if (way.pay_type && !hasNewSerial) {
      await checkEarlier(still, consent, attemptsFor(bill))
      const next = await still(changeSerial(bill))
      if (next) return take(still, consent, { bill: next, about, ...way }, true)
    }
    return fail(reply.message || (reply.outcome === 'accepted' && !way.pay_type ? '余额支付失败' : REFUSED))
  }

  function payOnPhone(consent: Consent, attempt: Attempt, request: PlatformPayment): void {
    // In another tab the member may have begun to pay, or have paid meanwhile.
    const isOvertaken = attemptsFor(attempt).some(other => other.id !== attempt.id && other.since >= attempt.since && mayArrive(other))
    // On another page, or without the dialog, the payment sheet would come out of nowhere.
    if (!consent.isUnchanged() || isOvertaken || !isNoted(attempt) || isShown(attempt)) {
      forget(attempt)
      return fail(page.shown ? CANCELLED : undefined)
    }
    // The loading sign mustn't cover the phone's payment sheet.
    hideLoading()
    const asked = note({ ...attempt, phone: 'asked' })
    const answer = requestPayment({ provider: attempt.pay_type === 'alipay' ? 'alipay' : 'wxpay', ...request })
    // The phone's answer can be lost, and the shop may hear of the payment later than the phone.
    follow()
    answer.then(() => phonePaid(asked), failure => phoneFailed(asked, failure as ShellFailure))
  }

  /** Notes this even if the client has stopped waiting for the payment. */
  function phonePaid(attempt: Attempt): void {
    if (opened?.out_trade_no === attempt.out_trade_no || isShown(attempt)) return void tellRefund(attempt)
    const taken = note({ ...attempt, phone: 'paid' })
    void tellRefund(taken).then(() => {
      if (current?.id === attempt.id && !isNoted(attempt)) abortAndFollow()
    })
    if (current?.id === attempt.id) lock()
    if (attemptsFor(wanted() ?? '')[0]?.out_trade_no !== attempt.out_trade_no) return
    follow()
    stage.later(() => stage.within(async still => tellMissing(taken, await still(traceOf(taken)))), CONFIRMATION)
  }

  function phoneFailed(attempt: Attempt, failure: ShellFailure): void {
    const { errMsg } = failure
    const cancelled = failure.cancelled || isCancelled?.(errMsg)
    if (isDuplicatePaymentError(errMsg)) return
    const ended = note({ ...attempt, phone: 'ended' })
    void tellRefund(ended)
    if (current?.id !== attempt.id) return
    void stage.within(async still => {
      await stopIfPaid(still, [ended])
      abortAndFollow(cancelled ? CANCELLED : undefined)
      if (!cancelled) void showModal({ ...failed(errMsg), showCancel: false })
    })
  }

  /**
   * Tells the member that the phone has paid and the shop hasn't received it, or has refunded it. If it isn't refunded, it may still
   * arrive; until then, another confirmation asks before anything is paid again.
   */
  function tellMissing(attempt: Attempt, trace: Trace): void {
    const refund = newsIn(trace)
    const content = isNoted(attempt) && (refund ? tell(attempt, trace, refund) : unconfirmed(trace.name))
    abortAndFollow()
    if (content) void showMessage({ content, showCancel: false })
  }

  /** The subject or the bill that the page sells: an earlier payment for it may still be open. */
  const wanted = () => subject ? subject() : payInfo.value
  const follower = useStage()
  /**
   * Asks the shop what has become of the payments for this, and opens the result of one that is paid. They may have been begun before the
   * page was left or reloaded, and may have reached the shop while the client was in the background.
   */
  function follow(): void {
    const attempts = attemptsFor(wanted() ?? '').filter(attempt => attempt.out_trade_no && !(opened && isSameBill(attempt, opened)))
    if (!attempts.length) return
    const age = attempts[0]!.phone === 'paid' ? 0 : serverNow() - Math.max(...attempts.map(({ since }) => since))
    let requests = Math.max(0, Math.floor(age / ASK_AGAIN))
    void follower.begin(async still => {
      while (page.shown) {
        const paidAttempt = await still(firstPaid(attempts))
        const bill = paidAttempt && await still(billOf(paidAttempt))
        if (bill) return succeed(bill)
        if (++requests >= MOST_REQUESTS) return attempts.some(({ id }) => id === current?.id) ? abort() : undefined
        await still(new Promise<void>(resolve => follower.later(resolve, ASK_AGAIN)))
      }
    })
  }
  onShow(follow)

  /**
   * Opens the result of a paid bill. The pay lock stays closed until the page is left; if the result can't be opened, the next
   * confirmation tries again. A member who is on another page or tab finds the result on coming back.
   */
  function succeed(bill: PayInfo): void {
    const attempts = attemptsFor(bill)
    closeMessage()
    release()
    if (!page.shown || !inForeground()) return
    paying.value = true
    opened = bill
    stage.later(() => showToast({ title: '已支付，正在打开支付结果' }), ASK_AGAIN)
    stage.later(release, LEAVING)
    paid(bill, attempts[0]?.about)
  }

  /** Notes that the member sees the result. */
  function conclude(): void {
    // The phone may never answer. So far the page has asked the shop itself.
    for (const attempt of attemptsFor(wanted() ?? '')) if (attempt.phone === 'asked') void tellRefund(attempt)
    if (opened) noteResultShown(opened)
    release()
  }
  onScopeDispose(conclude)

  return {
    payInfo, paying: readonly(paying), load, pay, isLocked,
    /** To be called by a page that shows the result itself, and stays open. */
    stay(): void {
      conclude()
      follow()
    },
    /** To be called when another bill is shown: a payment of it may be under way. */
    follow,
    /** To be called when the member turns to something else to pay: this page stops waiting for their last payment. */
    release,
    /**
     * The member closes the dialog, and so calls off what they have confirmed. If the shop was already asked to take the money, its answer
     * is awaited, but no payment sheet opens any more.
     */
    callOff(): void {
      consents.end()
      if (!current || hasBegun(current)) return
      release()
      follow()
    },
    /** Gives the bill another serial, since the platform takes one amount a serial, unless the present one may still be paid. */
    async resetpay(): Promise<void> {
      const bill = payInfo.value!
      if (!attemptsFor(bill).some(mayArrive)) await changeSerial(bill)
    },
  }
}
