/**
 * From what a buying page has handed over to a paid order: load, calculate, create, pay. Of several replies only those to the
 * newest question count, and one purchase makes one order, whatever gets lost on the way.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { hideLoading, showLoading } from '@/shell/screen/overlays'
import { usePage } from '@/shell/page'
import { tellTopPage } from '@/shell/stack'
import { now } from '@/shell/phone/clock'
import { getStorage, removeStorage } from '@/shell/phone/storage'
import { inForeground } from '@/shell/phone/system'
import { getCartNumber } from '@/store/cart'
import { store } from '@/store/state'
import type { OrderCreateData, UsableCoupon } from '@/types/checkout'
import { orderStatus } from '@/types/order'
import { addressBack } from '../address/checkoutReturn'
import { openLogin } from '../login/session'
import { useLoginGate } from '../login/useLoginGate'
import { goBack, HOME, redirectTo } from '../page/navigation'
import type { Route } from '../page/pageTable'
import { useDelayedJump } from '../page/useDelayedJump'
import { afterPayment } from '../payment/afterPayment'
import { amountOf } from '../payment/amount'
import { ask, asList, onlyZero, tellWhy, type Refused, type Reply } from '../ask'
import { showToast } from '../toast'
import { useBusy } from '../useBusy'
import { toCents } from '../values/cents'
import type { CheckoutKind, Chosen, Costs, Terms } from './checkoutKind'
import { askingAt, plain } from './endpoint'
import { usePurchase } from './purchase'
import { useAmounts } from './useAmounts'

interface Owner {
  /** The fields that the screen keeps itself, such as those of forms. */
  entered: () => Pick<Chosen, 'form_data' | 'address'>
  /** New data has come: what the member has chosen and filled in joins it before anything is drawn, as far as it can still be had. */
  loaded: (data: Terms) => Terms
  /** Whether all is there; the member is told what isn't. */
  verify: () => boolean
  /** Opens the payment of an order by its serial. With `paysFirst` there is no serial yet. Promises whether the payment has opened. */
  openPayment: (out_trade_no: string) => Promise<unknown>
  /** Tells the member why there is no order. */
  refused: (reply: Refused) => void
}

/** Milliseconds for which amounts are taken to be up to date. */
const FRESH = 5000
const NOTHING_TO_ORDER = '未获取到创建订单所需数据！'

const defaults = (): OrderCreateData & Pick<Chosen, 'deliveryTime'> => ({
  is_balance: 0, is_point: 1, is_invoice: 0, invoice_type: 0, invoice_title_type: 1, is_tax_invoice: 0,
  coupon: { coupon_id: 0 }, delivery: {}, deliveryTime: '', member_goods_card: {}, order_key: '', buyer_message: '',
})

export function useCheckoutCycle(kind: CheckoutKind, owner: Owner) {
  const { api, createDataKey, promotion, orders, free, bought: purchases, rechosen, paysFirst } = kind
  const page = usePage()
  const shop = askingAt(api)
  const purchase = usePurchase(createDataKey)
  const orderCreateData = reactive(defaults())
  const paymentData = shallowRef<Terms>()
  const calculateData = shallowRef<Costs>()
  const coupon_list = shallowRef<UsableCoupon[]>([])
  const jump = useDelayedJump()
  const { failed, refusal, waiting, current, askInTurn } = useAmounts()

  /** The serial of the order that this checkout has made; empty where that has no bill. */
  const outTradeNo = ref<string>()
  /** With `paysFirst`: the member's payment has failed, or he has called it off. */
  let unpaid = false

  const handleCreateData = (): Chosen => ({ ...orderCreateData, ...owner.entered() })
  const costsNothing = () => free !== undefined && calculateData.value !== undefined && !toCents(calculateData.value.pay_money)

  /** `silent` renews what depends on the member's location, and keeps what he has chosen. */
  async function load(silent = false): Promise<void> {
    if (outTradeNo.value !== undefined) return
    if (purchase.progress().underWay) return void create()
    const wasCurrent = current.value
    const reply = await askInTurn(() => shop.payment(handleCreateData()))
    if (!reply) return
    if (silent && paymentData.value) {
      if (!reply.data) {
        if (rechosen && reply.outcome === 'refused' && !reply.told) return refuse(reply.message)
        current.value = wasCurrent
        failed.value = !wasCurrent
        return
      }
      renewTerms(reply.data)
      return calculate()
    }
    if (reply.outcome === 'lost') return void (failed.value = true)
    if (isTold(reply)) return awaitLogin()
    if (!reply.data) return orders ? refuse(NOTHING_TO_ORDER, 1500) : refuse(reply.message)
    orderCreateData.order_key = reply.data.order_key
    paymentData.value = owner.loaded(reply.data)
    if (reply.data.costs) takeCosts(reply.data.costs)
    else await takeCoupon()
  }

  /** The member's login has ended, or the shop has closed; the checkout goes on once he is back. */
  const isTold = (reply: Reply) => reply.outcome === 'refused' && reply.told
  function awaitLogin(): void {
    failed.value = true
    begun = paymentData.value !== undefined
  }

  function refuse(title: string, wait = 1000): Promise<void> {
    showToast({ title })
    return jump(() => rechosen ? goBack() : redirectTo(HOME), wait)
  }

  /** Forms stay as they are filled in. The lists of stores are replaced where they stand, since the chosen one is looked up in them. */
  function renewTerms(data: Terms): void {
    if (data.order_key) orderCreateData.order_key = data.order_key
    const { goods_list, system_form, delivery } = paymentData.value!
    const express_type = delivery.express_type
      .map(type => ({ ...type, store_list: data.delivery.express_type.find(({ name }) => name === type.name)?.store_list ?? type.store_list }))
    paymentData.value = owner.loaded({ ...data, goods_list, system_form, delivery: { ...data.delivery, express_type } })
  }

  /**
   * The best coupon, unless the member has chosen one himself, or none, and still can. Runs before the first amounts are shown,
   * so that the total doesn't change before his eyes.
   */
  async function takeCoupon(): Promise<void> {
    if (!paymentData.value!.modules.includes('coupon')) return calculate()
    const reply = await askInTurn(() => ask('/api/ordercreate/getcouponlist', plain(handleCreateData())).then(onlyZero).then(asList))
    if (!reply) return
    if (reply.data) {
      coupon_list.value = reply.data
      const chosen = purchase.said().coupon?.coupon_id
      const isThere = chosen === 0 || reply.data.some(({ coupon_id }) => coupon_id === chosen)
      orderCreateData.coupon = { coupon_id: isThere ? chosen : reply.data[0]?.coupon_id ?? 0 }
    } else if (reply.outcome === 'refused') tellWhy(reply)
    await calculate()
  }

  async function calculate(): Promise<void> {
    const terms = paymentData.value
    if (outTradeNo.value !== undefined || !terms) return
    if (purchase.progress().underWay) return void create()
    const reply = await askInTurn(() => shop.calculate(handleCreateData(), terms))
    if (!reply) return
    failed.value = !reply.data
    if (reply.data) {
      takeCosts(reply.data)
      const chosen = purchase.said().coupon?.coupon_id
      if (!chosen || chosen === orderCreateData.coupon.coupon_id) return
      purchase.say({ coupon: undefined })
      return takeCoupon()
    }
    if (reply.outcome !== 'lost') refusal.value = reply.message
    tellWhy(reply)
  }

  let priced = 0
  function takeCosts(data: Costs): void {
    calculateData.value = data
    current.value = true
    priced = now()
    orderCreateData.order_key = data.order_key ?? orderCreateData.order_key
    orderCreateData.coupon = { coupon_id: data.coupon_id || 0 }
    // Drops service cards that can't pay for their goods any more.
    const cards = orderCreateData.member_goods_card
    for (const { sku_id, member_card_list } of data.goods_list) if (cards[sku_id] && !member_card_list?.[cards[sku_id]]) delete cards[sku_id]
  }

  /**
   * A discount may end while the member fills in the form, a store may close, and he may choose another address in another tab.
   * Promises whether amounts and destination are still those that he has read.
   */
  async function isStillSo(): Promise<boolean> {
    if (now() - priced < FRESH) return true
    const price = () => [toCents(calculateData.value!.pay_money), kind.takes?.(paymentData.value!)].join()
    const destination = () => {
      const { name, mobile, full_address, address } = calculateData.value!.delivery?.member_address ?? {}
      return [orderCreateData.delivery.store_id, orderCreateData.deliveryTime, name, mobile, full_address, address].join()
    }
    const read = { price: price(), destination: destination() }
    await (kind.takes ? load(true) : calculate())
    if (!current.value) return false
    const isMoved = destination() !== read.destination
    if (price() === read.price && !isMoved) return true
    showToast({ title: price() === read.price ? '收货信息已更新，请重新提交' : '订单金额已更新，请重新提交' })
    // Other stores may serve another address.
    if (isMoved) await load(true)
    return false
  }

  const { busy: creating, once } = useBusy()
  /** The submit button. An order that exists already goes on to its payment. One whose answer got lost is sent again, with the same fields. */
  const create = () => once(async () => {
    if (!store.token) return openLogin()
    const paysNow = paysFirst && !costsNothing()
    if (outTradeNo.value !== undefined) return paysNow && !unpaid ? showToast({ title: '支付处理中，请稍候…' }) : openChoosePayment()
    const { out_trade_no, underWay } = purchase.progress()
    if (out_trade_no !== undefined) return followOrder(outTradeNo.value = out_trade_no)
    if (!underWay) {
      if (waiting.value) return
      if (!current.value) return calculate()
      if (!owner.verify() || !await isStillSo()) return
      if (paysNow) return void await owner.openPayment('')
    }
    if (await order() !== undefined) await openChoosePayment()
  })

  /** With `paysFirst`: makes the order once the member has confirmed how to pay. Promises its serial, unless something has changed meanwhile. */
  const confirm = () => once(async () => {
    unpaid = false
    if (current.value) {
      const serial = owner.verify() && await isStillSo() ? await order() : undefined
      // The payment dialog has given up waiting for the order meanwhile.
      if (serial && unpaid) void followOrder(serial)
      return serial
    }
    showToast({ title: '订单金额已更新，请重新提交' })
    if (!waiting.value) void calculate()
  })

  async function order(): Promise<string | undefined> {
    const { underWay } = purchase.progress()
    const asked = underWay ?? JSON.parse(JSON.stringify(handleCreateData())) as Chosen
    purchase.note({ underWay: asked })
    // With `paysFirst` the payment dialog shows that it is waiting.
    const waitsAlone = !paysFirst || costsNothing()
    if (waitsAlone) showLoading({ mask: true })
    const reply = await shop.create(asked)
    if (waitsAlone) hideLoading()
    // The shop may have made the order, so `underWay` stays for the next try.
    if (reply.outcome === 'lost') return void tellWhy(reply)
    if (isTold(reply)) {
      // A new request was refused, so there is no order; one that was sent before may have made it then.
      if (!underWay) purchase.note({})
      awaitLogin()
      return
    }
    if (reply.outcome === 'refused') {
      owner.refused(reply)
      purchase.note({})
      // What was refused may have sold out, become dearer, or taken too long for its key.
      await load(true)
      return
    }
    const out_trade_no = outTradeNo.value = reply.data ?? ''
    purchase.note({ out_trade_no, unseen: !paysFirst || costsNothing() })
    removeStorage('goodFormData')
    getCartNumber()
    // If the member has left the checkout meanwhile, no other page opens. The one that he is on renews itself, since its goods may have sold out.
    if (!page.shown) {
      showToast({ title: '订单已提交' })
      if (inForeground()) tellTopPage('show')
    }
    return out_trade_no
  }

  /** An order that costs nothing is paid already, and opens what `free` names. */
  async function openChoosePayment(): Promise<void> {
    const out_trade_no = outTradeNo.value!
    if (costsNothing()) return free === 'order' ? followOrder(out_trade_no) : lead(() => redirectTo(free!, {}, 'redirectTo'))
    if (!calculateData.value || paysFirst) return followOrder(out_trade_no)
    if (await owner.openPayment(out_trade_no)) seen()
  }

  /** The member has seen what became of his order: if he chooses the same goods again, he buys them once more. */
  const seen = () => purchase.note({ out_trade_no: purchase.progress().out_trade_no })
  const lead = (open: () => void) => jump(() => {
    seen()
    open()
  })

  /** Opens an order that this checkout has made before, be it paid or waiting for its payment. */
  async function followOrder(out_trade_no: string): Promise<void> {
    if (orders) return showOrder(orders)
    const reply = await ask('/api/pay/info', { out_trade_no })
    const bill = reply.data
    // Without a bill the order's number isn't known, but the list of all orders has it.
    if (!out_trade_no || (costsNothing() && !bill?.order_id)) return lead(() => redirectTo('/pages_tool/order/list', {}, 'redirectTo'))
    if (reply.outcome === 'lost') return void (failed.value = true)
    if (isTold(reply)) return awaitLogin()
    if (!bill) {
      // The shop knows no such order, so the checkout begins anew.
      outTradeNo.value = undefined
      purchase.note({})
      return load()
    }
    if (Number(bill.pay_status) && (free !== 'order' || amountOf(bill))) return lead(() => afterPayment(bill))
    return toOrder(bill.order_id)
  }

  const showOrder = (route: Route, query = {}) => lead(() => redirectTo(route, query, 'redirectTo'))
  const toOrder = (order_id = 0) => showOrder('/pages_tool/order/detail', { order_id })

  async function start(): Promise<void> {
    failed.value = false
    removeStorage(addressBack)
    const { out_trade_no, underWay, bought, said, again } = purchase.take()
    if (orders && !Object.keys(bought).length) return findPurchase()
    Object.assign(orderCreateData, bought, said, placeOf())
    outTradeNo.value = out_trade_no
    if (out_trade_no !== undefined) await (again && await isOver(out_trade_no) ? beginAnew() : followOrder(out_trade_no))
    else if (underWay) {
      if (!again) await create()
      else await once(async () => {
        const serial = await order()
        if (serial !== undefined) await (await isOver(serial) ? beginAnew() : openChoosePayment())
      })
      failed.value = outTradeNo.value === undefined && !paymentData.value && !waiting.value
    } else await load()
  }

  /**
   * Whether an order that the member doesn't know of has been paid or closed elsewhere. One that was paid as it was made, for
   * nothing or with `paysFirst`, doesn't count: he has yet to see it.
   */
  async function isOver(out_trade_no: string): Promise<boolean> {
    const { data: bill } = out_trade_no ? await ask('/api/pay/info', { out_trade_no }, 'twice') : {}
    if (!bill) return false
    if (Number(bill.pay_status)) return !paysFirst && amountOf(bill) > 0
    if (orders || !bill.order_id) return false
    const { data: made } = await ask('/api/order/detail', { order_id: bill.order_id }, 'twice')
    return made?.order_status === orderStatus.closed
  }

  function beginAnew(): Promise<void> {
    outTradeNo.value = undefined
    const former = Object.fromEntries(Object.keys(purchase.said()).map(field => [field, undefined]))
    Object.assign(orderCreateData, former, defaults(), purchase.renew().bought, placeOf())
    return load()
  }

  /** Nothing was handed over. After a payment (`pay_flag`) the member has most likely come back from it, and is led to what he has bought. */
  function findPurchase(): Promise<void> {
    if (!purchases || Number(getStorage('pay_flag')) !== 1) return refuse(NOTHING_TO_ORDER, 1500)
    removeStorage('pay_flag')
    return jump(() => redirectTo(purchases, {}, 'redirectTo'))
  }

  const placeOf = () => store.location ? { latitude: store.location.latitude, longitude: store.location.longitude } : {}

  let begun = false
  useLoginGate(() => {
    if (!begun) {
      begun = true
      return void start()
    }
    if (unpaid && outTradeNo.value !== undefined) void followOrder(outTradeNo.value)
    else if (getStorage(addressBack)) {
      removeStorage(addressBack)
      void load()
    } else if (failed.value && paymentData.value) void calculate()
  })

  watch(() => JSON.stringify(placeOf()), () => {
    if (!begun) return
    Object.assign(orderCreateData, placeOf())
    // This drops the reply to a full `load` that is still under way, and then has to be a full one itself.
    void load(!waiting.value)
  })

  return reactive({
    orderCreateData, paymentData, calculateData, coupon_list, failed, refusal, creating,
    /** New amounts are on their way. */
    waiting,
    /** The amounts are those of the present choices. */
    current,
    promotionInfo: computed(() => paymentData.value && promotion?.(paymentData.value)),
    start, load, calculate, create, confirm, say: purchase.say, said: purchase.said,
    /** Called after another choice of delivery. Where `payment` is a function, only the calculation depends on that choice. */
    renew: () => typeof api.payment === 'string' ? load() : calculate(),
    payFail() {
      unpaid = true
      if (outTradeNo.value !== undefined) void followOrder(outTradeNo.value)
    },
    /** The member has closed the payment dialog: his order now waits for its payment. */
    payClose(order_id: number) {
      getCartNumber()
      void (orders ? followOrder(outTradeNo.value!) : toOrder(order_id))
    },
  })
}

export type CheckoutCycle = ReturnType<typeof useCheckoutCycle>
