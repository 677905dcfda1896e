/**
 * Pays one bill at a time, and none twice. Only the shop's word decides how a payment has ended, for answers get lost on
 * their way from the shop as well as from the phone.
 */
import { onScopeDispose, shallowRef, watch } from 'vue'
import type { ShellFailure } from '@/shell/failure'
import { hideLoading, showModal, type Modal } from '@/shell/screen/overlays'
import { usePage } from '@/shell/page'
import { requestPayment } from '@/shell/phone/platformPayment'
import { setStorage } from '@/shell/phone/storage'
import { isBeingLeft } from '@/shell/phone/system'
import type { Flag } from '@/types/member'
import type { PayInfo, PayTypeCode, PlatformPayment } from '@/types/payment'
import { ask } from '../ask'
import { showToast } from '../toast'
import { useReconnection } from '../useReconnection'
import { toCents } from '../values/cents'
import { ageOf, begunFor, forget, mayArrive, newPayment, note, type BegunPayment } from './begunPayments'
import { isPaidBack, PAID, PAID_BACK, statusOf, tellPaidBack } from './billOutcome'
import { usePayLock } from './usePayLock'

/** How long a confirmation waits for its bill. */
const PATIENCE = 30_000
/** A page that is still open this long after its payment has failed to open the next one. */
const LEAVING = 5000
const ASK_AGAIN = 2000
const MOST_REQUESTS = 120

/** How long a payment that the phone has made may take to reach the shop before the member is told that it is missing. */
const CONFIRMATION = 15_000

const UNKNOWN = '暂时无法确认支付结果，请稍后再试'
const unconfirmed = ({ pay_body }: PayInfo) => `「${pay_body}」付款确认中，请勿重复支付`

/** The platform is still at work on an earlier payment of the same serial. */
const isDuplicatePaymentError = (message: string) => /in progress/i.test(message)

/** What the member reads when nothing was paid. */
const usualWords = {
  cancelled: '您已取消支付',
  refused: '支付失败',
  failed: (reason: string): Partial<Modal> => ({ content: `支付失败,失败原因: ${reason}` }),
}

interface Ends {
  /** Called when the bill is paid and the member sees the page. The pay lock stays closed; a page that isn't left calls `stay`. */
  paid: (bill: PayInfo) => void
  /** Called when paying has ended without a payment. */
  payFail?: () => void
  words?: Partial<typeof usualWords>
  /** Whether the phone's reason for a failure means that the member has cancelled, for phones that say so in unusual words. */
  calledOff?: (reason: string) => boolean
  /** What is paid for, where each confirmation makes another bill. */
  subject?: () => string
}

/** A bill, and how the member pays it: without a type from the balance alone. */
interface Choice {
  bill: PayInfo
  pay_type: PayTypeCode | ''
  is_balance?: Flag
}

export function usePaymentCore({ subject, paid, payFail, words, calledOff }: Ends) {
  const { cancelled: CANCELLED, refused: REFUSED, failed } = { ...usualWords, ...words }
  const page = usePage()
  const lock = usePayLock(payFail)
  const { paying, present, later, abort } = lock

  const payInfo = shallowRef<PayInfo>()
  let newest = 0
  /** Promises the bill of a serial: null if the shop has none, undefined if it can't be asked or another one is wanted by now. */
  async function load(out_trade_no: string): Promise<PayInfo | null | undefined> {
    const mine = ++newest
    const reply = await ask('/api/pay/info', { out_trade_no })
    if (mine !== newest || reply.outcome === 'lost') return
    return reply.data ? payInfo.value = reply.data : null
  }

  /** The member has closed the dialog since he confirmed. */
  let isClosed = false

  /** The wait for a bill that the page has yet to make. */
  let patience: ReturnType<typeof setTimeout>
  const bePatient = () => (patience = later(() => abort(), PATIENCE))

  /**
   * Pays what the member has just confirmed, once no earlier payment for it is open any more. `choose` gets `load`, and promises
   * the bill with the way to pay it. If there is nothing to pay, it may promise a text that tells him why; null is what `load` says.
   */
  async function pay(choose: (find: typeof load) => Promise<Choice | string | null | undefined>): Promise<void> {
    lock.close()
    const isPresent = present()
    done = undefined
    isClosed = false
    lock.indicate()
    bePatient()
    setStorage('pay_flag', 1)
    if (subject && !await settle(begunFor(subject()))) return
    // Only the bill of the last confirmation is paid, also if that of an earlier one comes late.
    const choice = await choose(async out_trade_no => {
      if (!isPresent()) return
      clearTimeout(patience)
      const bill = await load(out_trade_no)
      return isPresent() ? bill : undefined
    })
    if (!isPresent()) return
    if (!choice || typeof choice === 'string') return abort(choice === null ? '未获取到支付信息！' : choice)
    const { bill } = choice
    if (Number(bill.pay_status)) return succeed(bill)
    const earlier = begunFor(bill)
    if (await settle(earlier, bill.out_trade_no)) await take(choice, async () => await settle(earlier) ? renewed(bill) : undefined)
  }

  /**
   * Whether nothing speaks against a further payment: an earlier one that has reached the shop leads on, and the member is asked
   * about one that may still do so. `serial` is that of the bill to be paid, where it exists already.
   */
  async function settle(earlier: BegunPayment | undefined, serial?: string): Promise<boolean> {
    if (!earlier) return true
    const isPresent = present()
    const { bill } = earlier
    const status = await statusOf(bill)
    if (!isPresent()) return false
    if (status === PAID) {
      succeed(bill)
      return false
    }
    if (status === undefined) {
      if (paying.value) abort(UNKNOWN)
      else showToast({ title: UNKNOWN })
      return false
    }
    const isOver = !mayArrive(earlier, serial) || await mayPayAgain(earlier)
    if (!isPresent()) return false
    if (isOver) forget(bill)
    else {
      // An attempt by the same serial may have taken its place.
      note(earlier, earlier.taking)
      abort()
      lock.end()
      void watchStatus(earlier)
    }
    return isOver
  }

  /**
   * Decides about a payment that the phone has or may have made, and that hasn't reached the shop. Unless the money has been
   * refunded, the member is asked whether he wants to pay once more.
   */
  async function mayPayAgain(earlier: BegunPayment): Promise<boolean> {
    const isPresent = present()
    const { bill } = earlier
    if (await isPaidBack(earlier)) return true
    if (!isPresent()) return false
    hideLoading()
    // The wait for the bill stops while the member thinks, and begins anew when he confirms.
    clearTimeout(patience)
    const { confirm } = await showModal({ title: '提示', content: `${unconfirmed(bill)}。再次支付可能会付两次款，确定继续吗？`, confirmText: '仍要支付' })
    if (!confirm || !isPresent()) return confirm
    if (paying.value) bePatient()
    // The payment may have reached the shop while the member was thinking.
    if (await statusOf(bill) === PAID && isPresent()) succeed(bill)
    return true
  }

  /** Asks the shop to take the money. If it refuses the serial of the bill, `renew` promises the bill with another one. */
  async function take({ bill, ...way }: Choice, renew?: () => Promise<PayInfo | undefined>): Promise<void> {
    const isPresent = present()
    // From here the lock lasts as long as the payment.
    clearTimeout(patience)
    const payment = newPayment(bill, subject?.())
    note(payment, way.pay_type ? undefined : 'balance')
    const reply = await ask('/api/pay/pay', { out_trade_no: bill.out_trade_no, ...way }, 'quiet')
    if (!isPresent()) return
    if (reply.outcome === 'lost') void lookUp(bill, '支付未完成，请重试')
    else if (reply.data?.pay_success) succeed(bill)
    else if (reply.data?.data) void payOnPhone(payment, reply.data.data, way.pay_type)
    else if (isDuplicatePaymentError(reply.message)) void watchStatus(payment)
    else {
      forget(bill)
      const next = way.pay_type && await renew?.()
      if (!isPresent()) return
      if (next) return take({ bill: next, ...way })
      abort(reply.message || (reply.outcome === 'accepted' ? '余额支付失败' : REFUSED))
    }
  }

  /** The same bill by another serial: the platform takes one amount a serial, and may know the last one by another amount. */
  async function renewed(bill: PayInfo): Promise<PayInfo | undefined> {
    const { data: serial } = await ask('/api/pay/resetpay', { out_trade_no: bill.out_trade_no }, 'quiet')
    const next = serial && await load(serial)
    return next && toCents(next.pay_money) === toCents(bill.pay_money) ? { ...bill, ...next } : undefined
  }

  async function payOnPhone(payment: BegunPayment, request: PlatformPayment, pay_type: PayTypeCode | ''): Promise<void> {
    const { bill } = payment
    // On another page, or without the dialog, nobody would know what he is asked to pay.
    if (!page.shown || isClosed) {
      forget(bill)
      return abort(isClosed ? CANCELLED : undefined)
    }
    // The loading sign mustn't cover the phone's payment sheet.
    lock.indicateNoMore()
    note(payment, 'phone')
    const answer = requestPayment({ provider: pay_type === 'alipay' ? 'alipay' : 'wxpay', ...request })
    // The phone's answer can be lost, and the shop may hear of the payment later than the phone.
    void watchStatus(payment)
    const isPresent = present()
    try {
      await answer
    } catch (failure) {
      const { errMsg } = failure as ShellFailure
      const cancelled = (failure as ShellFailure).cancelled || calledOff?.(errMsg)
      if (isDuplicatePaymentError(errMsg)) return
      if (!isPresent()) return cancelled ? forget(bill) : undefined
      note(payment)
      const unpaid = await lookUp(bill, cancelled ? CANCELLED : undefined)
      if (unpaid && !cancelled) void showModal({ ...failed(errMsg), showCancel: false })
      return
    }
    if (done?.out_trade_no === bill.out_trade_no) return void tellPaidBack(payment)
    // This is noted even if the client has stopped waiting for the payment.
    note(payment, 'paid')
    if (!isPresent()) return void leadOn()
    lock.indicate()
    const status = await statusOf(bill)
    if (!isPresent()) return
    if (status === PAID) succeed(bill)
    else later(() => tellTaken(payment), CONFIRMATION)
  }

  /** Closes the dialog of `tellTaken` once the payment has reached the shop. */
  let heard = () => {}
  /**
   * Tells the member that his phone has paid and the shop hasn't received it. It may still arrive; until then, another
   * confirmation asks before anything is paid again.
   */
  async function tellTaken(payment: BegunPayment): Promise<void> {
    const isPresent = present()
    const isBack = await isPaidBack(payment)
    if (!isPresent()) return
    if (isBack) forget(payment.bill)
    abort()
    const until = new Promise<void>(resolve => (heard = resolve))
    void showModal({ title: '提示', content: isBack ? PAID_BACK : unconfirmed(payment.bill), showCancel: false, until })
    if (!isBack) void watchStatus(payment)
  }

  /** Asks the shop about a payment that seems to have failed, and promises whether it has. */
  async function lookUp(bill: PayInfo, message: string | undefined): Promise<boolean> {
    const isPresent = present()
    const status = await statusOf(bill)
    if (!isPresent()) return false
    if (status === PAID) succeed(bill)
    else if (typeof status !== 'number') abort(UNKNOWN)
    else {
      // What the shop was asked to take from the balance may still be on its way.
      if (begunFor(bill)?.taking !== 'balance') forget(bill)
      abort(message)
      return true
    }
    return false
  }

  async function watchStatus(payment: BegunPayment, asked = 0): Promise<void> {
    const isPresent = present()
    const { bill } = payment
    while (isPresent()) {
      const status = await statusOf(bill)
      if (!isPresent()) return
      if (status === PAID) return succeed(bill)
      if (++asked >= MOST_REQUESTS) return paying.value && begunFor(bill)?.taking === 'paid' ? tellTaken(payment) : abort()
      await new Promise(resolve => later(() => resolve(undefined), ASK_AGAIN))
    }
  }

  /** The bill that the newest confirmation has paid. */
  let done: PayInfo | undefined
  const due = shallowRef<PayInfo>()
  /**
   * Opens the result of a paid bill. The pay lock stays closed until the page is left; where the result can't be opened, the
   * next confirmation tries again.
   */
  function succeed(bill: PayInfo): void {
    const payment = begunFor(bill)
    if (payment?.taking === 'paid') void tellPaidBack(payment)
    heard()
    // The lock may be open: the payment may have got through after the client had stopped waiting.
    lock.close()
    due.value = done = bill
  }
  watch(() => page.shown && due.value, bill => {
    if (!bill) return
    due.value = undefined
    paid(bill)
    if (!paying.value) return
    later(() => showToast({ title: '已支付，正在打开支付结果' }), ASK_AGAIN)
    later(lock.release, LEAVING)
  })

  /** For a page that stays open after a payment, and has shown what it has brought. */
  function stay(): void {
    if (done) forget(done)
    lock.release()
  }

  onScopeDispose(() => {
    // The result is open now, so the payment can be forgotten. While the browser is about to load the page anew it is kept: the
    // new page then opens the result.
    if (done && !due.value && !isBeingLeft()) forget(done)
    if (!done) abort()
    lock.end()
  })

  /** Opens the result of a payment that got through while the network was away, or after the client had stopped waiting. */
  async function leadOn(): Promise<void> {
    const isPresent = present()
    const wanted = subject ? subject() : payInfo.value
    const earlier = wanted && begunFor(wanted)
    if (earlier && (done || !paying.value) && await statusOf(earlier.bill) === PAID && isPresent()) succeed(earlier.bill)
  }
  useReconnection(leadOn)

  // A payment that was under way when the page was left or loaded anew opens its result once it is paid. Meanwhile the member
  // can confirm another one.
  const earlier = subject && begunFor(subject())
  if (earlier) void watchStatus(earlier, Math.floor(ageOf(earlier) / ASK_AGAIN))

  return {
    payInfo, paying, load, pay, stay,
    /** The member turns to something else to pay: his last payment is no longer waited for here. */
    release: lock.release,
    /**
     * The member closes the dialog, and so calls off what he has confirmed. Once the shop was asked to take the money, its answer
     * is awaited, but no payment sheet opens any more.
     */
    callOff(): void {
      isClosed = true
      if (payInfo.value && !begunFor(payInfo.value)) lock.release()
    },
    /** Promises the bill's next serial, since the platform takes one amount a serial; none while the present one may still be paid. */
    async resetpay(): Promise<string | undefined> {
      const { out_trade_no } = payInfo.value!
      return await settle(begunFor(payInfo.value!)) ? (await ask('/api/pay/resetpay', { out_trade_no })).data : undefined
    },
  }
}
