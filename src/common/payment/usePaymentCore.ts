/**
 * Pays one bill at a time, and none twice. Only the shop's word decides how a payment has ended, for answers get lost on
 * their way from the shop as well as from the phone.
 */
import { onScopeDispose, readonly, ref, shallowRef, watch } from 'vue'
import type { ShellFailure } from '@/shell/failure'
import { hideLoading, showLoading, showModal, type Modal } from '@/shell/screen/overlays'
import { usePage } from '@/shell/page'
import { requestPayment } from '@/shell/phone/platformPayment'
import { setStorage } from '@/shell/phone/storage'
import { isBeingLeft } from '@/shell/phone/system'
import type { Flag } from '@/types/member'
import type { PayInfo, PayTypeCode, PlatformPayment } from '@/types/payment'
import { begunWork } from '../member/begunWork'
import { ask, onlyZero } from '../ask'
import { serverTime } from '../serverClock'
import { showToast } from '../toast'
import { useReconnection } from '../useReconnection'

/** How long a confirmation waits for its bill. */
const PATIENCE = 30_000
/** How long the loading sign covers the page at most. */
const INDICATOR = 10_000
/** A page that is still open this long after its payment has failed to open the next one. */
const LEAVING = 5000
const ASK_AGAIN = 2000
const MOST_REQUESTS = 120
const PAID = 2

/** How long a payment that the phone has made may take to reach the shop before the member is told that it is missing. */
const CONFIRMATION = 15_000

const UNKNOWN = '暂时无法确认支付结果，请稍后再试'
const unconfirmed = ({ pay_body }: PayInfo) => `「${pay_body}」付款确认中，请勿重复支付`
const PAID_BACK = '款项已退回余额'

/** The platform is still at work on an earlier payment of the same serial. */
const isDuplicatePaymentError = (message: string) => /in progress/i.test(message)

/** What the member reads when nothing was paid. */
const usualWords = {
  cancelled: '您已取消支付',
  refused: '支付失败',
  failed: (reason: string): Partial<Modal> => ({ content: `支付失败,失败原因: ${reason}` }),
}

interface Ends {
  /** Called when the bill is paid and the member sees the page. The pay lock stays closed; a page that isn't left then opens it with `abort`. */
  paid: (bill: PayInfo) => void
  /** Called when paying has ended without a payment. */
  payFail?: () => void
  words?: Partial<typeof usualWords>
  /** Whether the phone's reason for a failure means that the member has cancelled, for phones that say so in unusual words. */
  calledOff?: (reason: string) => boolean
  /** Each confirmation makes another bill, so what was begun before a reload has to be remembered. */
  newBills?: boolean
}

export function usePaymentCore({ paid, payFail, words, calledOff, newBills }: Ends) {
  const { cancelled: CANCELLED, refused: REFUSED, failed } = { ...usualWords, ...words }
  const page = usePage()
  const payInfo = shallowRef<PayInfo>()
  /** The pay lock: from a confirmation until its outcome. */
  const paying = ref(false)
  /** A payment of which nobody knows yet how it has ended. */
  let unsettled: PayInfo | undefined
  /** `unsettled` began before the page was left or loaded anew: the phone may still be paying it. */
  let isUnheard = false
  const begun = newBills ? begunWork<PayInfo>(`begunPayment ${page.route}`) : undefined
  function settled(): void {
    if (unsettled) takenFor(unsettled).forget()
    unsettled = undefined
    isUnheard = false
    begun?.forget()
  }
  /** The newest confirmation has led to a payment. */
  let succeeded = false

  /** Counts the payments: whatever an earlier one still waits for is dropped. */
  let turn = 0
  let patience: ReturnType<typeof setTimeout>
  let indicator: ReturnType<typeof setTimeout>
  let pause: ReturnType<typeof setTimeout>

  function indicate(): void {
    showLoading({ title: '支付中...', mask: true })
    indicator = setTimeout(hideLoading, INDICATOR)
  }
  function indicateNoMore(): void {
    clearTimeout(indicator)
    hideLoading()
  }

  function end(): void {
    turn++
    for (const timer of [patience, pause]) clearTimeout(timer)
    indicateNoMore()
  }

  let newest = 0
  /** Loads the bill of a serial into `payInfo`. A payment of any other bill is no longer waited for. */
  async function load(out_trade_no: string, refused: () => void): Promise<PayInfo | undefined> {
    const mine = ++newest
    // The bill has been made, so the wait for it is over.
    clearTimeout(patience)
    if (unsettled && unsettled.out_trade_no !== out_trade_no) {
      end()
      paying.value = false
      unsettled = undefined
      begun?.forget()
    }
    const reply = await ask('/api/pay/info', { out_trade_no })
    if (mine !== newest) return
    if (reply.data) {
      if (isTaken(reply.data)) unsettled ??= reply.data
      return payInfo.value = reply.data
    }
    if (reply.outcome !== 'lost') refused()
  }

  /** Holds the pay lock for what the member has just confirmed. False when an earlier payment has to be settled first. */
  async function lockPay(): Promise<boolean> {
    end()
    const mine = turn
    paying.value = true
    succeeded = false
    indicate()
    patience = setTimeout(abort, PATIENCE)
    setStorage('pay_flag', 1)
    return await settleEarlier() && mine === turn
  }

  /** Whether no earlier payment is open any more; one that turns out to be paid leads on. */
  async function settleEarlier(): Promise<boolean> {
    if (!unsettled) return true
    const mine = turn
    const status = await statusOf(unsettled)
    if (mine !== turn) return false
    if (status === PAID) {
      succeed(unsettled)
      return false
    }
    if (status !== undefined) {
      const isOpen = status === null || (isUnheard && begun?.read()) || isTaken(unsettled)
      const isOver = !isOpen || await mayPayAgain(unsettled)
      if (mine !== turn) return false
      if (isOver) settled()
      else {
        abort()
        end()
        void watchStatus(unsettled)
      }
    } else if (paying.value) abort(UNKNOWN)
    else showToast({ title: UNKNOWN })
    return !unsettled
  }

  /**
   * Decides about a payment that the phone has or may have made, and that hasn't reached the shop. Unless the money has been
   * refunded, the member is asked whether he wants to pay once more.
   */
  async function mayPayAgain(bill: PayInfo): Promise<boolean> {
    const mine = turn
    if (await isPaidBack(bill, (takenFor(bill).read() ?? begun?.read())?.age ?? 0)) return true
    if (mine !== turn) return false
    hideLoading()
    // The wait for the bill stops while the member thinks, and begins anew when he confirms.
    clearTimeout(patience)
    const { confirm } = await showModal({ title: '提示', content: `${unconfirmed(bill)}。再次支付可能会付两次款，确定继续吗？`, confirmText: '仍要支付' })
    if (!confirm || mine !== turn) return confirm
    if (paying.value) patience = setTimeout(abort, PATIENCE)
    // The payment may have reached the shop while the member was thinking.
    if (await statusOf(bill) === PAID && mine === turn) succeed(bill)
    return true
  }

  /** Opens the pay lock after an attempt that has ended without a payment. */
  function abort(message?: string): void {
    // After a success this means that the page stays open and has shown the result, so nothing is left to remember.
    if (succeeded) begun?.forget()
    if (!paying.value) return
    end()
    paying.value = false
    if (message) showToast({ title: message })
    payFail?.()
  }
  onScopeDispose(() => {
    // The result is open now, so the payment can be forgotten. While the browser is about to load the page anew it is kept: the
    // new page then opens the result.
    if (succeeded && !due.value && !isBeingLeft()) begun?.forget()
    if (succeeded) end()
    else abort()
    turn++
    unsettled = undefined
  })

  const due = shallowRef<PayInfo>()
  /**
   * Opens the result of a paid bill. The pay lock stays closed until the page is left; where the result can't be opened, the
   * next confirmation tries again.
   */
  function succeed(bill: PayInfo): void {
    end()
    heard()
    succeeded = true
    // The lock may be open: the payment may have got through after the client had stopped waiting.
    paying.value = true
    takenFor(bill).forget()
    unsettled = undefined
    due.value = bill
  }
  watch(() => page.shown && due.value, bill => {
    if (!bill) return
    due.value = undefined
    paid(bill)
    if (!paying.value) return
    unsettled = bill
    indicator = setTimeout(() => showToast({ title: '已支付，正在打开支付结果' }), ASK_AGAIN)
    patience = setTimeout(() => (paying.value = false), LEAVING)
  })

  /** Opens the result of a payment that got through while the network was away, or after the client had stopped waiting. */
  async function leadOn(): Promise<void> {
    const [mine, bill] = [turn, unsettled]
    if (bill && (succeeded || !paying.value) && await statusOf(bill) === PAID && mine === turn) succeed(bill)
  }
  useReconnection(leadOn)

  /** The bill's next serial, since the platform takes one amount a serial; none while the present one may still be paid. */
  const resetpay = async () =>
    await settleEarlier() ? (await ask('/api/pay/resetpay', { out_trade_no: payInfo.value!.out_trade_no })).data : undefined

  /** Pays the bill in `payInfo` once the lock is held: without a type from the balance alone. Promises whether the shop refuses. */
  async function pay(pay_type: PayTypeCode | '', is_balance?: Flag): Promise<boolean> {
    // The lock is open again after too long a wait: the member may have confirmed another payment by now.
    if (!paying.value) return false
    const bill = payInfo.value!
    if (Number(bill.pay_status) === PAID) {
      succeed(bill)
      return false
    }
    const mine = turn
    // From here the lock lasts as long as the payment.
    clearTimeout(patience)
    unsettled = bill
    isUnheard = false
    told = false
    begun?.note(bill)
    const { out_trade_no } = bill
    const reply = await ask('/api/pay/pay', { out_trade_no, pay_type, is_balance }, 'quiet')
    if (mine !== turn) return false
    if (reply.outcome === 'lost') void lookUp(bill, '支付未完成，请重试')
    else if (reply.data?.pay_success) succeed(bill)
    else if (reply.data?.data) void payOnPhone(bill, reply.data.data, pay_type)
    else if (isDuplicatePaymentError(reply.message)) void watchStatus(bill)
    else {
      settled()
      abort(reply.message || (reply.outcome === 'accepted' ? '余额支付失败' : REFUSED))
      return true
    }
    return false
  }

  async function payOnPhone(bill: PayInfo, request: PlatformPayment, pay_type: PayTypeCode | ''): Promise<void> {
    // The loading sign mustn't cover the phone's payment sheet.
    indicateNoMore()
    const answer = requestPayment({ provider: pay_type === 'alipay' ? 'alipay' : 'wxpay', ...request })
    // The phone's answer can be lost, and the shop may hear of the payment later than the phone.
    void watchStatus(bill)
    const mine = turn
    try {
      await answer
      if (succeeded) return
      // This is noted even if the client has stopped waiting for the payment.
      takenFor(bill).note(true)
      if (mine !== turn) return void leadOn()
      indicate()
      if (await statusOf(bill) === PAID) return void (mine === turn && succeed(bill))
      if (mine === turn) patience = setTimeout(() => tellTaken(bill), CONFIRMATION)
    } catch (failure) {
      const { errMsg } = failure as ShellFailure
      const cancelled = (failure as ShellFailure).cancelled || calledOff?.(errMsg)
      if (mine !== turn || isDuplicatePaymentError(errMsg)) return
      const unpaid = await lookUp(bill, cancelled ? CANCELLED : undefined)
      if (unpaid && !cancelled) void showModal({ ...failed(errMsg), showCancel: false })
    }
  }

  let told = false
  /** Closes the dialog of `tellTaken` once the payment has reached the shop. */
  let heard = () => {}
  /**
   * Tells the member that his phone has paid and the shop hasn't received it. It may still arrive; until then, another
   * confirmation asks before anything is paid again.
   */
  async function tellTaken(bill: PayInfo): Promise<void> {
    const mine = turn
    const isBack = await isPaidBack(bill, takenFor(bill).read()?.age ?? 0)
    if (mine !== turn) return
    if (isBack) settled()
    abort()
    const until = new Promise<void>(resolve => (heard = resolve))
    void showModal({ title: '提示', content: isBack ? PAID_BACK : unconfirmed(bill), showCancel: false, until })
    told = true
    if (!isBack) void watchStatus(bill)
  }

  /** Asks the shop about a payment that seems to have failed, and promises whether it has. */
  async function lookUp(bill: PayInfo, message: string | undefined): Promise<boolean> {
    const mine = turn
    const status = await statusOf(bill)
    if (mine !== turn) return false
    if (status === PAID) succeed(bill)
    else if (typeof status !== 'number') abort(UNKNOWN)
    else {
      settled()
      abort(message)
      return true
    }
    return false
  }

  async function watchStatus(bill: PayInfo, asked = 0): Promise<void> {
    const mine = turn
    while (mine === turn) {
      const status = await statusOf(bill)
      if (mine !== turn) return
      if (status === PAID) return succeed(bill)
      if (++asked >= MOST_REQUESTS) {
        isUnheard = false
        return isTaken(bill) && !told ? tellTaken(bill) : abort()
      }
      await new Promise(resolve => (pause = setTimeout(resolve, ASK_AGAIN)))
    }
  }

  // A payment that was under way when the page was left or loaded anew opens its result once it is paid. Meanwhile the member
  // can confirm another one.
  const earlier = begun?.read()
  if (earlier) {
    unsettled = earlier.work
    isUnheard = true
    void watchStatus(earlier.work, Math.floor(earlier.age / ASK_AGAIN))
  }

  return { payInfo, paying: readonly(paying), load, lockPay, resetpay, pay, abort }
}

/** A note that the phone reports a bill as paid. The shop may hear of this late, or never. All serials of an order share one note. */
const takenFor = ({ order_id, out_trade_no }: PayInfo) => begunWork<true>(`takenPayment ${Number(order_id) || out_trade_no}`)
const isTaken = (bill: PayInfo) => takenFor(bill).read() !== undefined

/**
 * Whether the shop has refunded a payment to the member's balance, as it does when a bill can't be paid any more. The refund
 * names what the bill was for. `age` is that of the payment, in milliseconds.
 */
async function isPaidBack({ pay_body, order_id }: PayInfo, age: number): Promise<boolean> {
  const since = serverTime() - Math.ceil(age / 1000) - 60
  const { data } = await ask('/api/memberaccount/page', {
    page: 1, page_size: 10, account_type: 'balance,balance_money', from_type: '', date: '', related_id: 0,
  }, 'twice')
  return data?.list.some(({ from_type, create_time, remark, type_tag }) => from_type === 'refund' && create_time >= since
    && (order_id ? Number(type_tag) === Number(order_id) : remark.includes(pay_body))) ?? false
}

/** The bill's payment status: undefined when the shop can't be reached, null when it refuses to tell, since it may go on refusing. */
async function statusOf({ out_trade_no }: PayInfo): Promise<number | null | undefined> {
  const reply = await ask('/api/pay/status', { out_trade_no }, 'quiet').then(onlyZero)
  if (reply.data) return Number(reply.data.pay_status)
  return reply.outcome === 'refused' && !reply.told ? null : undefined
}
