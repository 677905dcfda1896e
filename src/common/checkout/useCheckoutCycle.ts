/** From what a buying page has handed over to a paid order: only a tap orders, and one purchase makes one order, whatever gets lost on the way. */
import { computed, reactive, toRef, watch } from 'vue'
import { hideLoading, showLoading } from '@/shell/screen/overlays'
import { usePage } from '@/shell/page'
import { tellTopPage } from '@/shell/stack'
import { ticks } from '@/shell/phone/clock'
import { getStorage, removeStorage } from '@/shell/phone/storage'
import { inForeground } from '@/shell/phone/system'
import { store } from '@/store/state'
import { addressBack } from '../address/checkoutReturn'
import { getCartNumber } from '../cart/cartSummary'
import { completeLogin, openLogin } from '../login/session'
import { useLoginGate } from '../login/useLoginGate'
import { redirectTo } from '../page/navigation'
import type { Route } from '../page/pageTable'
import { useDelayedJump } from '../page/useDelayedJump'
import { afterPayment } from '../payment/afterPayment'
import { amountOf } from '../payment/amount'
import { isClosed } from '../payment/billOutcome'
import type { Consent } from '../payment/consent'
import { PATIENCE } from '../payment/usePaymentCore'
import { ask, tellWhy, type Refused } from '../ask'
import { showToast } from '../toast'
import { useBusy } from '../useBusy'
import { toCents } from '../values/cents'
import type { CheckoutKind, Chosen } from './checkoutKind'
import { askingAt } from './endpoint'
import { usePurchase } from './purchase'
import { useAgreement } from './useAgreement'
import { NOTHING_TO_ORDER, saysNothing, useTerms, type Form } from './useTerms'

interface Owner extends Form {
  /** Whether all is there; the member is told what isn't. */
  verify: () => boolean
  /** Opens the payment of an order by its serial. With `paysFirst` there is no serial yet. Promises whether the payment has opened. */
  openPayment: (out_trade_no: string) => Promise<unknown>
  /** Tells the member why there is no order. */
  refused: (reply: Refused) => void
}

export function useCheckoutCycle(kind: CheckoutKind, owner: Owner) {
  const { api, createDataKey, promotion, orders, free, bought: purchases, paysFirst } = kind
  const page = usePage()
  const purchase = usePurchase(createDataKey)
  const jump = useDelayedJump()

  /** The serial of the order that this checkout has made; empty where that has no bill. */
  let outTradeNo: string | undefined
  /** It is what the member sees here, and not what he had sent before. */
  let isAsChosen = true
  const terms = useTerms(kind, owner, purchase, () => outTradeNo !== undefined)
  const { orderCreateData, paymentData, calculateData, price, load, refresh, calculate } = terms
  const { shown, isStillSo, consents } = useAgreement(kind, terms)
  /** With `paysFirst`: when the member has confirmed the payment that is under way, in `ticks`. */
  let payingSince: number | undefined

  const costsNothing = () => free !== undefined && calculateData.value !== undefined && !toCents(calculateData.value.pay_money)
  const paysNow = () => paysFirst && !costsNothing()

  const { busy: creating, once } = useBusy()
  /** The submit button. An order that exists already goes on to its payment. */
  const create = () => once(async () => {
    if (!store.token) return openLogin()
    if (outTradeNo !== undefined) {
      const isPaying = payingSince !== undefined && ticks() - payingSince < PATIENCE
      return isPaying ? showToast({ title: '支付处理中，请稍候…' }) : openChoosePayment(outTradeNo)
    }
    const { out_trade_no } = purchase.progress()
    if (out_trade_no !== undefined) return followOrder(orderedElsewhere(out_trade_no))
    if (!calculateData.value) return void (price.waiting || await calculate())
    if (!owner.verify()) return
    const consent = consents.give()
    if (!await isStillSo(consent)) return
    if (paysNow()) return void await owner.openPayment('')
    const serial = await order(consent)
    if (serial !== undefined) await openChoosePayment(serial)
  })

  /** With `paysFirst`: makes the order once the member has confirmed how to pay. Promises its serial, unless something has changed meanwhile. */
  const confirm = (consent = consents.give()) => once(async () => {
    payingSince = ticks()
    if (!owner.verify() || !await isStillSo(consent)) return
    const serial = await order(consent)
    // The payment dialog has given up waiting for the order meanwhile.
    if (serial && payingSince === undefined) void followOrder(serial)
    return isAsChosen ? serial : undefined
  })

  /** Who wants the same again gets another order where the shop finds the first one by its key, and that is over. */
  async function order(consent: Consent): Promise<string | undefined> {
    const isRepeated = purchase.isAgain() && purchase.progress().sent !== undefined
    const serial = await send(consent)
    if (!serial || !isRepeated || !await isOver(serial)) return serial
    purchase.renew(purchase.said())
    outTradeNo = undefined
    // The new order needs a key of its own, which comes with the terms.
    void refresh()
    if (await isStillSo(consent)) return send(consent)
  }

  /** He has ordered it in another tab meanwhile. */
  function orderedElsewhere(out_trade_no: string): string {
    isAsChosen = false
    return outTradeNo = out_trade_no
  }

  async function send(consent: Consent): Promise<string | undefined> {
    const { choices } = shown()
    const { sent, out_trade_no } = purchase.progress()
    if (out_trade_no !== undefined) return orderedElsewhere(out_trade_no)
    const asked = JSON.parse(JSON.stringify({ ...terms.handleCreateData(), order_key: sent?.order_key ?? orderCreateData.order_key })) as Chosen
    isAsChosen = !sent || sent.choices === choices
    purchase.note({ sent: { order_key: asked.order_key!, choices: isAsChosen ? choices : '' } })
    // With `paysFirst` the payment dialog shows that it is waiting.
    const waitsAlone = !paysNow()
    if (waitsAlone) showLoading({ mask: true })
    const reply = await askingAt(api).create(asked, consent)
    if (waitsAlone) hideLoading()
    // The shop may have made the order: the next tap sends the same key.
    if (reply.outcome === 'lost') return void tellWhy(reply)
    if (saysNothing(reply)) {
      // A new request was refused, so there is no order; one that was sent before may have made it then.
      if (!sent) purchase.note({})
      return void price.settle('failed')
    }
    if (reply.outcome === 'refused') {
      owner.refused(reply)
      purchase.note({})
      // What was refused may have sold out, become dearer, or taken too long for its key.
      return void refresh()
    }
    const serial = outTradeNo = reply.data ?? ''
    purchase.note({ out_trade_no: serial, unseen: true })
    removeStorage('goodFormData')
    getCartNumber()
    // If the member has left the checkout meanwhile, no other page opens. The one that he is on renews itself, since its goods may have sold out.
    if (!page.shown) {
      showToast({ title: '订单已提交' })
      if (inForeground()) tellTopPage('show')
    }
    return serial
  }

  /** An order that costs nothing is paid already, and opens what `free` names. Another one than he sees here has to be looked at first. */
  async function openChoosePayment(out_trade_no: string): Promise<void> {
    if (!isAsChosen) return followOrder(out_trade_no)
    if (costsNothing()) return free === 'order' ? followOrder(out_trade_no) : leadTo(free!)
    if (!calculateData.value || paysFirst) return followOrder(out_trade_no)
    if (await owner.openPayment(out_trade_no)) seen()
  }

  /** The member has seen what became of his order: if he chooses the same goods again, he buys them once more. */
  const seen = () => purchase.note({ out_trade_no: outTradeNo })
  const lead = (open: () => void) => jump(() => {
    seen()
    open()
  })
  const leadTo = (route: Route, query = {}) => lead(() => redirectTo(route, query, 'redirectTo'))
  const toOrder = (order_id = 0) => leadTo('/pages_tool/order/detail', { order_id })

  /** Opens an order that this checkout has made before, be it paid or waiting for its payment. */
  async function followOrder(out_trade_no: string): Promise<void> {
    if (orders) return leadTo(orders)
    const reply = await ask('/api/pay/info', { out_trade_no })
    const bill = reply.data
    // Without a bill the order's number isn't known, but the list of all orders has it.
    if (!out_trade_no || (costsNothing() && !bill?.order_id)) return leadTo('/pages_tool/order/list')
    if (saysNothing(reply)) return price.settle('failed')
    if (!bill) {
      // The shop knows no such order.
      purchase.note({})
      return start()
    }
    if (Number(bill.pay_status) && (free !== 'order' || amountOf(bill))) return lead(() => afterPayment(bill))
    return toOrder(bill.order_id)
  }

  async function start(): Promise<void> {
    // A guest comes here only by a tap.
    if (!store.token) return openLogin()
    // The purchase may be another member's, so nothing of it is shown before the shop has said who has logged in.
    price.settle('asked')
    await completeLogin()
    if (!store.memberInfo) return price.settle('failed')
    price.settle('none')
    removeStorage(addressBack)
    const { bought, out_trade_no } = purchase.take()
    if (orders && !Object.keys(bought).length) return findPurchase()
    outTradeNo = out_trade_no
    if (out_trade_no !== undefined) {
      if (!purchase.isAgain() || !await isOver(out_trade_no)) return followOrder(out_trade_no)
      purchase.renew()
      outTradeNo = undefined
    }
    Object.assign(orderCreateData, bought, purchase.said(), placeOf())
    await load()
  }

  /**
   * Whether an order that the member doesn't know of has been paid or closed elsewhere. One that was paid as it was made, for
   * nothing or with `paysFirst`, doesn't count: he has yet to see it.
   */
  async function isOver(out_trade_no: string): Promise<boolean> {
    const { data: bill } = out_trade_no ? await ask('/api/pay/info', { out_trade_no }, 'twice') : {}
    if (!bill) return false
    if (Number(bill.pay_status)) return !paysFirst && amountOf(bill) > 0
    return !orders && isClosed(bill)
  }

  /** Nothing was handed over. After a payment (`pay_flag`) the member has most likely come back from it, and is led to what he has bought. */
  function findPurchase(): Promise<void> {
    if (!purchases || Number(getStorage('pay_flag')) !== 1) return terms.refuse(NOTHING_TO_ORDER, 1500)
    removeStorage('pay_flag')
    return jump(() => redirectTo(purchases, {}, 'redirectTo'))
  }

  const placeOf = () => store.location ? { latitude: store.location.latitude, longitude: store.location.longitude } : {}

  useLoginGate(() => {
    if (!paymentData.value && !price.waiting) void start()
    else if (paysFirst && payingSince === undefined && outTradeNo !== undefined) void followOrder(outTradeNo)
    else if (getStorage(addressBack)) {
      removeStorage(addressBack)
      void load()
    } else if (price.failed) void calculate()
  })

  watch(() => JSON.stringify(placeOf()), () => {
    Object.assign(orderCreateData, placeOf())
    if (!store.token) return
    // A full `load` that is still under way loses its reply by this, and so has to be done anew.
    void (price.waiting || !paymentData.value ? load() : refresh())
  })

  return reactive({
    orderCreateData, paymentData, calculateData, coupon_list: terms.coupon_list, creating, shown,
    failed: toRef(price, 'failed'), refusal: toRef(price, 'refusal'), waiting: toRef(price, 'waiting'), current: toRef(price, 'current'),
    promotionInfo: computed(() => paymentData.value && promotion?.(paymentData.value)),
    start, load, calculate, create, confirm, callOff: consents.end, say: purchase.say, said: purchase.said,
    /** Called after another choice of delivery. Where `payment` is a function, only the calculation depends on that choice. */
    renew: () => typeof api.payment === 'string' ? load() : calculate(),
    payFail() {
      payingSince = undefined
      if (outTradeNo !== undefined) void followOrder(outTradeNo)
    },
    /** The member has closed the payment dialog: his order now waits for its payment. */
    payClose(order_id: number) {
      getCartNumber()
      void (orders ? followOrder(outTradeNo!) : toOrder(order_id))
    },
  })
}

export type CheckoutCycle = ReturnType<typeof useCheckoutCycle>
