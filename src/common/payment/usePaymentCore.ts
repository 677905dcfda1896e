/**
 * Pays what a member has confirmed, one thing at a time, and nothing twice. Only the shop's word decides how a payment has ended,
 * for answers get lost on their way from the shop as well as from the phone.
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
import { attemptsFor, confirmed, dismiss, forget, forgetBill, isNoted, isOpenStill, isSame, isTold, mayArrive, note, tell, type Attempt } from './attempts'
import { expectRefund, PAID_BACK, paidOf, tellPaidBack, traceOf, type Trace } from './billOutcome'
import { spend, useConsent, type Consent } from './consent'
import { useBill } from './useBill'

/** How long the member has to wait before another confirmation counts, and a confirmation waits for its bill. */
export const PATIENCE = 30_000
/** How long the loading sign covers the page at most. */
const INDICATOR = 10_000
/** A page that is still open this long after its payment has failed to open the next one. */
const LEAVING = 5000
const ASK_AGAIN = 2000
const MOST_REQUESTS = 120

/** How long a payment that the phone has made may take to reach the shop before the member is told that it is missing. */
const CONFIRMATION = 15_000

const UNKNOWN = '暂时无法确认支付结果，请稍后再试'
const unconfirmed = (name: string) => `${name}付款确认中，请勿重复支付`

/** The platform is still at work on an earlier payment of the same serial. */
const isDuplicatePaymentError = (message: string) => /in progress/i.test(message)

/** What the member reads when nothing was paid. */
const usualWords = {
  cancelled: '您已取消支付',
  refused: '支付失败',
  failed: (reason: string): Partial<Modal> => ({ content: `支付失败,失败原因: ${reason}` }),
}

interface Ends {
  /**
   * Called when the bill is paid and the member sees the page. The pay lock stays closed; a page that isn't left calls `stay`.
   * `about` is what the page has noted of this payment.
   */
  paid: (bill: PayInfo, about?: Attempt['about']) => void
  /** Called when paying has ended without a payment. */
  payFail?: () => void
  words?: Partial<typeof usualWords>
  /** Whether the phone's reason for a failure means that the member has cancelled, for phones that say so in unusual words. */
  calledOff?: (reason: string) => boolean
  /** What is paid for, where each confirmation makes another bill. */
  subject?: () => string
  /** What the member reads and chooses where he confirms. If it changes, he has to confirm again. */
  shown?: () => unknown
}

/** A bill, and how the member pays it: without a type from the balance alone. */
interface Choice {
  bill: PayInfo
  pay_type: PayTypeCode | ''
  is_balance?: Flag
  about?: Attempt['about']
}

export function usePaymentCore({ subject, shown, paid, payFail, words, calledOff }: Ends) {
  const { cancelled: CANCELLED, refused: REFUSED, failed } = { ...usualWords, ...words }
  const page = usePage()
  const consents = useConsent(() => shown?.())
  const stage = useStage()
  const { payInfo, load, find, renew } = useBill()

  /** The pay lock: while it is closed, another confirmation doesn't count. */
  const paying = ref(false)
  /** What the member has confirmed, until he hears how it has ended. It has a serial once the shop is asked to take the money. */
  let present: Attempt | undefined
  /** The bill whose result this page has opened. */
  let done: PayInfo | undefined

  let patience: ReturnType<typeof setTimeout>
  function lock(): void {
    paying.value = true
    showLoading({ title: '支付中...', mask: true })
    stage.later(hideLoading, INDICATOR)
    bePatient()
  }
  /** The lock doesn't run out while the member thinks. */
  async function question(content: string, confirmText = '确定'): Promise<boolean> {
    hideLoading()
    clearTimeout(patience)
    const { confirm } = await say({ content, confirmText })
    if (confirm) bePatient()
    return confirm
  }
  /** What the member is told or asked of a payment closes by itself once that has reached the shop. */
  const say = (words: Partial<Modal>) => showModal({ title: '提示', ...words, until: new Promise<void>(resolve => (heard = resolve)) })
  let heard = () => {}

  function bePatient(): void {
    clearTimeout(patience)
    patience = stage.later(() => present?.out_trade_no ? paying.value = false : giveUp(), PATIENCE)
  }

  /** Drops whatever the page waits for. A payment that was begun is still noted. */
  function release(): void {
    if (present) {
      hideLoading()
      if (!present.out_trade_no) forget(present)
    }
    stage.end()
    follower.end()
    paying.value = false
    present = undefined
  }

  /** Paying has ended without a payment. */
  function abort(message?: string): void {
    const fails = present !== undefined
    release()
    if (!fails) return
    if (message) showToast({ title: message })
    payFail?.()
  }
  /** An earlier payment may still arrive. */
  function giveUp(message?: string): void {
    abort(message)
    follow()
  }
  function fail(message?: string): never {
    giveUp(message)
    return stage.stop()
  }

  /**
   * Pays what the member has just confirmed, once no earlier payment for it is open any more. `choose` gets `load`, and promises
   * the bill with the way to pay it. If there is nothing to pay, it may promise a text that tells him why; null is what `load` says.
   */
  function pay(choose: (find: typeof load, consent: Consent, agrees: typeof question) => Promise<Choice | string | null | undefined>): Promise<void> {
    const consent = consents.give()
    release()
    done = undefined
    present = confirmed(subject?.())
    return stage.begin(async still => {
      lock()
      setStorage('pay_flag', 1)
      if (subject) {
        await settle(still, consent, attemptsFor(subject()))
        // Other tabs know of it before there is a bill.
        note({ ...present!, since: serverNow() })
      }
      const choice = await still(choose(out_trade_no => still(load(out_trade_no)), consent, question))
      if (!choice || typeof choice === 'string') return fail(choice === null ? '未获取到支付信息！' : choice)
      const { bill, pay_type } = choice
      if (Number(bill.pay_status)) return succeed(bill)
      // The platform takes one payment a serial, and the shop settles a bill once.
      const isAnother = (earlier: Attempt) => earlier.out_trade_no !== bill.out_trade_no || earlier.pay_type !== pay_type || earlier.phone === 'paid'
      await settle(still, consent, attemptsFor(bill), isAnother)
      await take(still, consent, choice)
    })
  }

  /**
   * Returns if a further payment is safe. Opens the result of an earlier one that has reached the shop, and asks first if one may
   * still do so, unless the two would count as one.
   */
  async function settle(still: Still, consent: Consent, earlier: Attempt[], isAnother = (_: Attempt) => true): Promise<void> {
    await expectUnpaid(still, earlier)
    const others = earlier.filter(isAnother)
    const awaited = others.find(mayArrive)
    if (awaited) await warn(still, consent, awaited)
    dismiss(others)
  }

  async function warn(still: Still, consent: Consent, earlier: Attempt): Promise<void> {
    const name = await expectNoRefund(still, earlier)
    if (!consent.holds()) return fail()
    follow()
    if (!await still(question(`${unconfirmed(name)}。再次支付可能会付两次款，确定继续吗？`, '仍要支付'))) return fail()
    follower.end()
    // The payment may have reached the shop while the member was thinking.
    await expectUnpaid(still, [earlier])
    await expectNoRefund(still, earlier)
  }

  /** Promises how a message names this payment. If the shop has refunded it, the member reads that first. */
  async function expectNoRefund(still: Still, attempt: Attempt): Promise<string> {
    const trace = await still(traceOf(attempt))
    if (!trace.isBack) return trace.name
    tellMissing(attempt, trace)
    return stage.stop()
  }

  /** Returns if none of these payments has reached the shop. Opens the result of one that has, and gives up if nobody knows. */
  async function expectUnpaid(still: Still, attempts: Attempt[]): Promise<void> {
    const paid = await still(paidOf(attempts))
    if (paid === null) return
    const bill = paid && await still(find(paid))
    if (!bill) return fail(UNKNOWN)
    succeed(bill)
    return stage.stop()
  }

  /** Asks the shop to take the money. */
  async function take(still: Still, consent: Consent, { bill, about, ...way }: Choice, isRenewed = false): Promise<void> {
    if (!consent.holds()) return fail()
    const { out_trade_no, order_id } = bill
    const attempt = present = note({ ...present!, out_trade_no, order_id, pay_type: way.pay_type, about, since: serverNow() })
    const reply = await still(spend(consent, '/api/pay/pay', { out_trade_no, ...way }, 'quiet'))
    if (reply.outcome === 'lost') {
      await expectUnpaid(still, [attempt])
      // What the shop was asked to take from the balance may still be on its way.
      if (!mayArrive(attempt)) forget(attempt)
      return fail('支付未完成，请重试')
    }
    if (reply.data?.pay_success) return succeed(bill)
    if (reply.data?.data) return payOnPhone(consent, attempt, reply.data.data)
    if (isDuplicatePaymentError(reply.message)) return follow()
    forget(attempt)
    present = { ...attempt, out_trade_no: '' }
    // The login has ended, or nobody knows yet whose it is.
    if (reply.outcome === 'refused' && reply.told) return fail(reply.message)
    // The platform takes one amount a serial, and may know this one by another amount.
    if (way.pay_type && !isRenewed) {
      await settle(still, consent, attemptsFor(bill))
      const next = await still(renew(bill))
      if (next) return take(still, consent, { bill: next, about, ...way }, true)
    }
    return fail(reply.message || (reply.outcome === 'accepted' && !way.pay_type ? '余额支付失败' : REFUSED))
  }

  function payOnPhone(consent: Consent, attempt: Attempt, request: PlatformPayment): void {
    // On another page, or without the dialog, nobody would know what he is asked to pay; in another tab he may have paid meanwhile.
    if (!consent.holds() || !isOpenStill(attempt)) {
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

  /** This is noted even if the client has stopped waiting for the payment. */
  function phonePaid(attempt: Attempt): void {
    if (done?.out_trade_no === attempt.out_trade_no || isTold(attempt)) return void tellPaidBack(attempt)
    const taken = note({ ...attempt, phone: 'paid' })
    if (!page.shown) void tellPaidBack(taken)
    if (present?.id === attempt.id) lock()
    if (attemptsFor(wanted() ?? '')[0]?.out_trade_no !== attempt.out_trade_no) return
    follow()
    stage.later(() => stage.within(async still => tellMissing(taken, await still(traceOf(taken)))), CONFIRMATION)
  }

  function phoneFailed(attempt: Attempt, failure: ShellFailure): void {
    const { errMsg } = failure
    const cancelled = failure.cancelled || calledOff?.(errMsg)
    if (isDuplicatePaymentError(errMsg)) return
    const ended = note({ ...attempt, phone: 'ended' })
    void tellPaidBack(ended)
    if (present?.id !== attempt.id) return
    void stage.within(async still => {
      await expectUnpaid(still, [ended])
      giveUp(cancelled ? CANCELLED : undefined)
      if (!cancelled) void showModal({ ...failed(errMsg), showCancel: false })
    })
  }

  /**
   * Tells the member that the phone has paid and the shop hasn't received it, or has refunded it. Otherwise it may still arrive; until
   * then, another confirmation asks before anything is paid again.
   */
  function tellMissing(attempt: Attempt, { name, isBack }: Trace): void {
    const isNews = isNoted(attempt)
    if (isBack) forgetBill(attempt)
    giveUp()
    if (isNews) void say({ content: isBack ? PAID_BACK : unconfirmed(name), showCancel: false })
  }

  /** What the page sells: its last payment may still be open. */
  const wanted = () => subject ? subject() : payInfo.value
  const follower = useStage()
  /**
   * Asks the shop what has become of the payments for this: once one is paid, its result opens. They may have been begun before the
   * page was left or loaded anew, and the shop may have heard of one while the client was in the background.
   */
  function follow(): void {
    const attempts = attemptsFor(wanted() ?? '').filter(attempt => attempt.out_trade_no && !(done && isSame(attempt, done)))
    if (!attempts.length) return
    const age = attempts[0]!.phone === 'paid' ? 0 : serverNow() - Math.max(...attempts.map(({ since }) => since))
    let requests = Math.max(0, Math.floor(age / ASK_AGAIN))
    void follower.begin(async still => {
      while (page.shown) {
        const paid = await still(paidOf(attempts))
        const bill = paid && await still(find(paid))
        if (bill) return succeed(bill)
        if (++requests >= MOST_REQUESTS) return attempts.some(({ id }) => id === present?.id) ? abort() : undefined
        await still(new Promise<void>(resolve => follower.later(resolve, ASK_AGAIN)))
      }
    })
  }
  onShow(follow)

  /**
   * Opens the result of a paid bill. The pay lock stays closed until the page is left; where the result can't be opened, the
   * next confirmation tries again. Who sees another page or tab finds the result when he comes back.
   */
  function succeed(bill: PayInfo): void {
    const attempts = attemptsFor(bill)
    // Other bills for the same subject may be refunded, too.
    const others = subject ? attemptsFor(subject()).filter(({ id }) => !attempts.some(attempt => attempt.id === id)) : []
    heard()
    release()
    if (!page.shown || !inForeground()) return
    expectRefund([...attempts, ...others])
    paying.value = true
    done = bill
    stage.later(() => showToast({ title: '已支付，正在打开支付结果' }), ASK_AGAIN)
    stage.later(release, LEAVING)
    paid(bill, attempts[0]?.about)
  }

  /** Notes that the member sees the result. */
  function conclude(): void {
    if (done) tell(done)
    release()
  }
  onScopeDispose(() => {
    conclude()
    // Until now the page itself has waited for these.
    for (const attempt of attemptsFor(wanted() ?? '')) if (attempt.phone === 'paid') void tellPaidBack(attempt)
  })

  return {
    payInfo, paying: readonly(paying), load, pay,
    /** To be called by a page that shows the result itself, and stays open. */
    stay(): void {
      conclude()
      follow()
    },
    /** To be called when another bill is shown: a payment of it may be under way. */
    goOn: follow,
    /** The member turns to something else to pay: his last payment is no longer waited for here. */
    release,
    /**
     * The member closes the dialog, and so calls off what he has confirmed. Once the shop was asked to take the money, its answer
     * is awaited, but no payment sheet opens any more.
     */
    callOff(): void {
      consents.end()
      if (!present || present.out_trade_no) return
      release()
      follow()
    },
    /** Gives the bill another serial, since the platform takes one amount a serial, unless the present one may still be paid. */
    async resetpay(): Promise<void> {
      const bill = payInfo.value!
      if (!attemptsFor(bill).some(mayArrive)) await renew(bill)
    },
  }
}
