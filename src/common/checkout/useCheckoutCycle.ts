/**
 * From what a buying page has handed over to a paid order: load, calculate, create, pay. Of several replies only those to the
 * newest question count, and one purchase makes one order, whatever gets lost on the way.
 */
import { computed, reactive, ref, shallowRef, watch } from 'vue'
import { hideLoading, showLoading } from '@/shell/overlays'
import { getStorage, removeStorage } from '@/shell/storage'
import { getCartNumber } from '@/store/cart'
import { store } from '@/store/state'
import type { CalculateData, CheckoutFields, FilledForms, OrderCreateData, PaymentData, UsableCoupon } from '@/types/checkout'
import { addressBack } from '../address/checkoutReturn'
import { openLogin } from '../login/session'
import { useLoginGate } from '../login/useLoginGate'
import { HOME, redirectTo } from '../page/navigation'
import { useDelayedJump } from '../page/useDelayedJump'
import { afterPayment } from '../payment/afterPayment'
import { endedLogin, sendRequest, UNREADABLE } from '../request'
import { showToast } from '../toast'
import { useBusy } from '../useBusy'
import { recordOf } from '../values/json'
import type { CheckoutKind } from './checkoutKind'
import { noteProgress, readHandOff } from './handOff'
import { useAmounts } from './useAmounts'

interface Owner {
  /** What is filled in on the screen. */
  forms: () => FilledForms | undefined
  /** New data has come: what the member has chosen and filled in joins it before anything is drawn. */
  loaded: (data: PaymentData) => PaymentData
  /** Whether all is there; the member is told what isn't. */
  verify: () => boolean
  /** Opens the payment of a serial, or where the member pays first, of what he sees. */
  openPayment: (out_trade_no: string) => Promise<unknown>
  /** The order can't be brought to where he wants it. */
  refuseAddress: (message: string) => void
}

/** The shop's reasons not to bring it: there is no address, or it lies out of reach. */
const addressFaults = [10, 12]
const NOTHING_TO_ORDER = '未获取到创建订单所需数据!！'

const defaults = (): OrderCreateData => ({
  is_balance: 0, is_point: 1, is_invoice: 0, invoice_type: 0, invoice_title_type: 1, is_tax_invoice: 0,
  coupon: { coupon_id: 0 }, delivery: {}, member_goods_card: {}, order_key: '', buyer_message: '',
})

export function useCheckoutCycle({ api, createDataKey, promotion, orders, paysFirst }: CheckoutKind, owner: Owner) {
  const orderCreateData = reactive(defaults())
  const paymentData = shallowRef<PaymentData>()
  const calculateData = shallowRef<CalculateData>()
  const coupon_list = shallowRef<UsableCoupon[]>([])
  const jump = useDelayedJump()
  const { failed, waiting, current, askInTurn } = useAmounts()

  /** The serial of the order that this checkout has made. */
  const outTradeNo = ref('')
  /** The payment that came before it has ended without money. */
  let unpaid = false

  const handleCreateData = (): CheckoutFields => ({ ...orderCreateData, form_data: owner.forms() })

  /** `silent` renews what depends on the member's place, and nothing that he has chosen. */
  async function payment(silent = false): Promise<void> {
    if (outTradeNo.value) return
    if (readHandOff(createDataKey).underWay) return void create()
    const wasCurrent = current.value
    const reply = await askInTurn(() => sendRequest({ url: api.payment, data: handleCreateData(), async: false }))
    if (!reply) return
    if (silent && paymentData.value) {
      if (reply === 'lost' || reply.code !== 0 || !reply.data) {
        current.value = wasCurrent
        failed.value = !wasCurrent
        return
      }
      takeStores(reply.data)
      return calculate()
    }
    if (reply === 'lost') return void (failed.value = true)
    if (endedLogin(reply)) return awaitLogin()
    if (reply.code !== 0 || !reply.data) return orders ? refuse(NOTHING_TO_ORDER, 1500) : refuse(reply.message)
    orderCreateData.order_key = reply.data.order_key
    paymentData.value = owner.loaded(reply.data)
    await takeBestCoupon()
  }

  /** The member is asked to log in again; what he was at goes on then. */
  function awaitLogin(): void {
    failed.value = true
    begun = paymentData.value !== undefined
  }

  function refuse(title: string, wait = 1000): Promise<void> {
    showToast({ title })
    return jump(() => redirectTo(HOME), wait)
  }

  /** The lists of stores are replaced where they stand, since the chosen one is looked up in them. */
  function takeStores({ delivery, order_key }: PaymentData): void {
    if (order_key) orderCreateData.order_key = order_key
    const express_type = paymentData.value!.delivery.express_type
      .map(type => ({ ...type, store_list: delivery.express_type.find(({ name }) => name === type.name)?.store_list ?? type.store_list }))
    paymentData.value = { ...paymentData.value!, delivery: { ...delivery, express_type } }
  }

  /** Before the first amounts are shown: money doesn't flicker. */
  async function takeBestCoupon(): Promise<void> {
    if (!paymentData.value!.modules.includes('coupon')) return calculate()
    const reply = await askInTurn(() => sendRequest({ url: '/api/ordercreate/getcouponlist', data: handleCreateData(), async: false }))
    if (!reply) return
    if (reply !== 'lost') {
      if (reply.code === 0 && reply.data) {
        coupon_list.value = reply.data
        orderCreateData.coupon = { coupon_id: reply.data[0]?.coupon_id ?? 0 }
      } else if (reply.message) showToast({ title: reply.message })
    }
    await calculate()
  }

  async function calculate(): Promise<void> {
    if (outTradeNo.value || !paymentData.value) return
    if (readHandOff(createDataKey).underWay) return void create()
    const reply = await askInTurn(() => sendRequest({ url: api.calculate, data: handleCreateData(), async: false }))
    if (!reply) return
    failed.value = reply === 'lost' || reply.code !== 0 || !reply.data
    if (reply === 'lost') return
    const { code, data, message } = reply
    if (code !== 0 || !data) return showToast({ title: message })
    calculateData.value = data
    current.value = true
    orderCreateData.coupon = { coupon_id: data.coupon_id || 0 }
    // A service card that can't pay for its goods any more.
    const cards = orderCreateData.member_goods_card
    for (const { sku_id, member_card_list } of data.goods_list) if (cards[sku_id] && !member_card_list?.[cards[sku_id]]) delete cards[sku_id]
  }

  const { busy: creating, once } = useBusy()
  /** The submit button. What was created already is paid; what was asked for without an answer is asked for again, as it was. */
  const create = () => once(async () => {
    if (!store.token) return openLogin()
    if (outTradeNo.value) return paysFirst && !unpaid ? showToast({ title: '支付处理中，请稍候…' }) : openChoosePayment()
    if (!readHandOff(createDataKey).underWay) {
      if (waiting.value) return
      if (!current.value) return calculate()
      if (!owner.verify()) return
      if (paysFirst) return void await owner.openPayment('')
    }
    if (await order()) await openChoosePayment()
  })

  /** What the member has confirmed to pay becomes an order. Promises its serial, unless something has changed meanwhile. */
  async function confirm(): Promise<string | undefined> {
    unpaid = false
    if (current.value) {
      const serial = owner.verify() ? await order() : undefined
      // It has taken so long that nobody waits any more to pay it.
      if (serial && unpaid) void followOrder(serial)
      return serial
    }
    showToast({ title: '订单金额已更新，请重新提交' })
    if (!waiting.value) void calculate()
  }

  async function order(): Promise<string | undefined> {
    const { underWay } = readHandOff(createDataKey)
    const asked = underWay ?? JSON.parse(JSON.stringify(handleCreateData())) as CheckoutFields
    noteProgress(createDataKey, { underWay: asked })
    // A payment that waits for its order shows so itself.
    if (!paysFirst) showLoading({ mask: true })
    const reply = await sendRequest({ url: api.create, data: asked, async: false }).catch(() => undefined)
    if (!paysFirst) hideLoading()
    if (!reply) return
    if (endedLogin(reply)) {
      // One that was asked for before may have been made.
      if (!underWay) noteProgress(createDataKey, {})
      awaitLogin()
      return
    }
    if (reply.code !== 0) {
      const isAddressFault = orders && addressFaults.includes(Number(recordOf<{ error_code: number }>(reply.data).error_code))
      if (isAddressFault) owner.refuseAddress(reply.message)
      else showToast({ title: reply.message })
      // Something on the way has answered: the shop may have made the order.
      if (reply.code === UNREADABLE) return
      noteProgress(createDataKey, {})
      // What was refused may have sold out, become dearer, or taken too long for its key.
      await payment(true)
      return
    }
    outTradeNo.value = reply.data
    noteProgress(createDataKey, { out_trade_no: reply.data })
    removeStorage('goodFormData')
    getCartNumber()
    return reply.data
  }

  /** An order that costs nothing is paid already, and its bill leads on by itself. */
  async function openChoosePayment(): Promise<void> {
    if (!calculateData.value || paysFirst) return followOrder(outTradeNo.value)
    await owner.openPayment(outTradeNo.value)
  }

  /** Where an order is that was made here before: paid, or waiting for its payment. */
  async function followOrder(out_trade_no: string): Promise<void> {
    if (orders) return jump(() => redirectTo(orders, {}, 'redirectTo'))
    const reply = await sendRequest({ url: '/api/pay/info', data: { out_trade_no }, async: false }).catch(() => undefined)
    if (!reply || reply.code === UNREADABLE) return void (failed.value = true)
    if (endedLogin(reply)) return awaitLogin()
    const bill = reply.data
    if (reply.code < 0 || !bill) {
      // The shop knows nothing of it.
      outTradeNo.value = ''
      noteProgress(createDataKey, {})
      return payment()
    }
    if (Number(bill.pay_status)) return jump(() => afterPayment(bill))
    return toOrder(bill.order_id)
  }

  const toOrder = (order_id: number) => jump(() => redirectTo('/pages_tool/order/detail', { order_id }, 'redirectTo'))

  async function start(): Promise<void> {
    failed.value = false
    removeStorage(addressBack)
    const { out_trade_no, underWay, bought } = readHandOff(createDataKey)
    if (orders && !Object.keys(bought).length) return refuse(NOTHING_TO_ORDER, 1500)
    Object.assign(orderCreateData, bought, placeOf())
    if (out_trade_no) await followOrder(out_trade_no)
    else if (underWay) {
      await create()
      failed.value = !outTradeNo.value && !paymentData.value && !waiting.value
    } else await payment()
  }

  const placeOf = () => store.location ? { latitude: store.location.latitude, longitude: store.location.longitude } : {}

  let begun = false
  useLoginGate(() => {
    if (!begun) {
      begun = true
      return void start()
    }
    if (unpaid && outTradeNo.value) void followOrder(outTradeNo.value)
    else if (getStorage(addressBack)) {
      removeStorage(addressBack)
      void payment()
    } else if (failed.value && paymentData.value) void calculate()
  })

  watch(() => JSON.stringify(placeOf()), () => {
    if (!begun) return
    Object.assign(orderCreateData, placeOf())
    // What it cuts short, it has to do as well.
    void payment(!waiting.value)
  })

  return reactive({
    orderCreateData, paymentData, calculateData, coupon_list, failed, creating,
    /** The amounts are being worked out. */
    waiting,
    promotionInfo: computed(() => paymentData.value && promotion?.(paymentData.value)),
    start, payment, calculate, create, confirm,
    payFail() {
      unpaid = true
      if (outTradeNo.value) void followOrder(outTradeNo.value)
    },
    payClose(order_id: number) {
      getCartNumber()
      void toOrder(order_id)
    },
  })
}

export type CheckoutCycle = ReturnType<typeof useCheckoutCycle>
