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
/** How long the member has to watch. */
const INDICATOR = 10_000
/** A page that still stands this long after its payment could not be left. */
const LEAVING = 5000
const ASK_AGAIN = 2000
const MOST_REQUESTS = 120
const PAID = 2

/** After that he is told that a payment which his phone has made hasn't reached the shop. */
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
  /** It is paid, and the member sees the page. The lock stays closed; who doesn't leave the page opens it with `abort`. */
  paid: (bill: PayInfo) => void
  /** It has ended without a payment. */
  payFail?: () => void
  words?: Partial<typeof usualWords>
  /** Whether the member has called it off, where the phone says so in other words than usual. */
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
  /** Its page was left, or loaded anew, while it was under way: the phone may still be paying it. */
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

  /** Each payment is a turn; whatever an earlier one still waits for is dropped. */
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
  /** Takes the bill of a serial. A payment of another one is no longer waited for. */
  async function load(out_trade_no: string, refused: () => void): Promise<PayInfo | undefined> {
    const mine = ++newest
    // The bill has been made: from here on nobody waits in vain.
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

  /** His phone has paid, or may have, and the shop has nothing: unless the money is back, he decides himself whether he pays once more. */
  async function mayPayAgain(bill: PayInfo): Promise<boolean> {
    const mine = turn
    if (await isPaidBack(bill, (takenFor(bill).read() ?? begun?.read())?.age ?? 0)) return true
    if (mine !== turn) return false
    hideLoading()
    // He may take his time; what he confirms then is waited for anew.
    clearTimeout(patience)
    const { confirm } = await showModal({ title: '提示', content: `${unconfirmed(bill)}。再次支付可能会付两次款，确定继续吗？`, confirmText: '仍要支付' })
    if (!confirm || mine !== turn) return confirm
    if (paying.value) patience = setTimeout(abort, PATIENCE)
    // The shop may have heard of it while he was thinking.
    if (await statusOf(bill) === PAID && mine === turn) succeed(bill)
    return true
  }

  /** Whatever ends without a payment ends here. */
  function abort(message?: string): void {
    // The page stays, and has shown what was paid.
    if (succeeded) begun?.forget()
    if (!paying.value) return
    end()
    paying.value = false
    if (message) showToast({ title: message })
    payFail?.()
  }
  onScopeDispose(() => {
    // What it has led to stands now; a page that is loaded anew before leads there once more.
    if (succeeded && !due.value && !isBeingLeft()) begun?.forget()
    if (succeeded) end()
    else abort()
    turn++
    unsettled = undefined
  })

  const due = shallowRef<PayInfo>()
  /** The lock stays closed until the page is left; where the next one can't be opened, another confirmation leads there. */
  function succeed(bill: PayInfo): void {
    end()
    heard()
    succeeded = true
    // Also where nobody has waited for it.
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

  /** What was paid while the network was away, or nobody waited for it any more, leads on by itself. */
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
    // It has taken so long that the member may have confirmed another one.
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
    // Nothing stands over the phone's payment sheet.
    indicateNoMore()
    const answer = requestPayment({ provider: pay_type === 'alipay' ? 'alipay' : 'wxpay', ...request })
    // The phone's answer can be lost, and the shop may hear of the payment later than the phone.
    void watchStatus(bill)
    const mine = turn
    try {
      await answer
      if (succeeded) return
      // Also when nobody waits for it any more.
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
  /** What he was told doesn't hold any more. */
  let heard = () => {}
  /** The shop still has nothing of what the phone has paid. It may yet; meanwhile another confirmation asks before anything is paid again. */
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

  /** What looks like a failure is one only when the shop says so; promises whether it does. */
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

  // What was under way when the page was left, or loaded anew, leads on once it is paid. Meanwhile he can confirm another one.
  const earlier = begun?.read()
  if (earlier) {
    unsettled = earlier.work
    isUnheard = true
    void watchStatus(earlier.work, Math.floor(earlier.age / ASK_AGAIN))
  }

  return { payInfo, paying: readonly(paying), load, lockPay, resetpay, pay, abort }
}

/** That the phone says it has paid a bill: of this the shop may hear late, or never. Another serial of the same order is the same bill. */
const takenFor = ({ order_id, out_trade_no }: PayInfo) => begunWork<true>(`takenPayment ${Number(order_id) || out_trade_no}`)
const isTaken = (bill: PayInfo) => takenFor(bill).read() !== undefined

/** What can't be settled any more goes to the balance, as a refund that names what it was for. `age` tells since when, in milliseconds. */
async function isPaidBack({ pay_body, order_id }: PayInfo, age: number): Promise<boolean> {
  const since = serverTime() - Math.ceil(age / 1000) - 60
  const { data } = await ask('/api/memberaccount/page', {
    page: 1, page_size: 10, account_type: 'balance,balance_money', from_type: '', date: '', related_id: 0,
  }, 'twice')
  return data?.list.some(({ from_type, create_time, remark, type_tag }) => from_type === 'refund' && create_time >= since
    && (order_id ? Number(type_tag) === Number(order_id) : remark.includes(pay_body))) ?? false
}

/** Undefined when it can't be had; null when the shop won't tell, since it may never do so. */
async function statusOf({ out_trade_no }: PayInfo): Promise<number | null | undefined> {
  const reply = await ask('/api/pay/status', { out_trade_no }, 'quiet').then(onlyZero)
  if (reply.data) return Number(reply.data.pay_status)
  return reply.outcome === 'refused' && !reply.told ? null : undefined
}
