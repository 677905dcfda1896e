/** How an order gets to its buyer: by parcel, by a store's courier, or picked up at a store. */
import { computed, watch } from 'vue'
import { onShow } from '@/shell/page'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { store } from '@/store/state'
import type { Delivery, DeliveryOffer } from '@/types/checkout'
import type { ServiceHours, StoreRecord } from '@/types/store'
import { getCurrentRoute, redirectTo } from '../page/navigation'
import { getLocation } from '../phone/location'
import { serverTime } from '../serverClock'
import { toCents } from '../values/cents'
import { choosesTime } from './checks'
import { bookableDays, hasPassed, isToday, type BookableDay, type TimeSlot } from './timeSlots'
import type { CheckoutKind, Terms } from './checkoutKind'
import type { CheckoutCycle } from './useCheckoutCycle'

export type ChosenTime = Pick<BookableDay, 'title' | 'month'> & Pick<TimeSlot, 'time' | 'start_date' | 'end_date'>

export function useDelivery(checkout: CheckoutCycle, { untimed, pickupTimeLabel, asksTime, saysToday, pricesTime, locates }: CheckoutKind) {
  const delivery = computed(() => checkout.orderCreateData.delivery as Partial<Delivery>)
  /** The chosen time in words. */
  const deliveryTime = computed({
    get: () => checkout.orderCreateData.deliveryTime ?? '',
    set: time => (checkout.orderCreateData.deliveryTime = time),
  })

  /** The calculated delivery, as long as it is of the chosen type. */
  const calculatedDelivery = computed(() => {
    const costs = checkout.calculateData?.delivery
    return costs?.delivery_type === delivery.value.delivery_type ? costs : undefined
  })

  const storeList = computed(() =>
    checkout.paymentData?.delivery.express_type.find(({ name }) => name === delivery.value.delivery_type)?.store_list ?? [])
  const storeInfo = computed(() => storeList.value.find(({ store_id }) => store_id === delivery.value.store_id))

  const locate = () => store.location || getLocation()
  if (locates) locate()

  /** The member has chosen this store or a time there, or has submitted the order so. Then no nearer store takes its place. */
  let isSettled = false

  /** Chooses the delivery type that the member used last, if the shop still offers it, else the first one. */
  function choosePreferred({ delivery: { express_type }, member_account }: Terms): void {
    const last = delivery.value.delivery_type ?? (getStorage<Delivery>('delivery') || undefined)?.delivery_type
    const type = express_type.find(({ name }) => name === last) ?? express_type[0]
    if (!type) return void (checkout.orderCreateData.delivery = {})
    const formerFirst = storeList.value[0]?.store_id
    choose(type, member_account)
    dropPastTime()
    const { store_list = [] } = type
    const { store_id } = delivery.value
    const [first] = store_list
    if (type.name === 'express') return
    if (store_list.some(store => store.store_id === store_id)) {
      // Once the shop knows where the member is, the nearest store comes first.
      if (!isSettled && store_id === formerFirst && store_id !== first!.store_id) takeStore(first!.store_id)
      return
    }
    // Another address brings other stores into reach. The first one is taken, unless the courier of the chosen store no longer
    // comes and there are several others: then there is none until the member chooses.
    const mustChoose = store_id !== undefined && type.name === 'local' && store_list.length > 1
    takeStore(mustChoose ? 0 : first?.store_id)
  }

  function takeStore(store_id?: number): void {
    deliveryTime.value = ''
    const { delivery_type, delivery_type_name } = delivery.value as Delivery
    checkout.orderCreateData.delivery = { delivery_type, delivery_type_name, store_id }
    setStorage('delivery', checkout.orderCreateData.delivery)
  }

  function choose({ name, title, store_list = [] }: DeliveryOffer, { nickname, mobile }: Terms['member_account']): void {
    const { orderCreateData, paymentData } = checkout
    if (name !== delivery.value.delivery_type) {
      deliveryTime.value = ''
      isSettled = false
      mustChooseTime = asksTime === 'always'
      orderCreateData.delivery = { delivery_type: name, delivery_type_name: title, ...store_list[0] && { store_id: store_list[0].store_id } }
    // After a reload this type is the one from before, and the rest has yet to be done.
    } else if (paymentData) return
    setStorage('delivery', orderCreateData.delivery)
    if (name === 'express') return
    orderCreateData.member_address ??= { name: nickname, mobile }
    locate()
  }

  function selectDeliveryType(type: DeliveryOffer): void {
    if (type.name === delivery.value.delivery_type) return
    checkout.callOff()
    choose(type, checkout.paymentData!.member_account)
    void checkout.loadDelivery()
  }

  function selectPickupPoint(store: StoreRecord): void {
    isSettled = true
    if (store.store_id === delivery.value.store_id) return
    checkout.callOff()
    takeStore(store.store_id)
    mustChooseTime = asksTime !== undefined && (asksTime !== 'fetchedElsewhere' || delivery.value.delivery_type === 'store')
    void checkout.loadDelivery()
  }

  /** Opens the list of addresses. The one that the member chooses comes back with the next calculation. */
  function selectAddress(): void {
    checkout.callOff()
    const kind = delivery.value.delivery_type === 'local' ? { local: 1, type: 2 } : { local: 0, type: 1 }
    redirectTo('/pages_tool/member/address', { back: encodeURIComponent(getCurrentRoute().path), ...kind })
  }

  function selectTime({ title, month, time, start_date, end_date }: ChosenTime): void {
    deliveryTime.value = `${(saysToday && title) || month}(${time})`
    delivery.value.buyer_ask_delivery_time = { start_date, end_date }
    if (pricesTime) void checkout.calculate()
  }

  /** The hours in which goods can be picked up in the store, or its courier comes. */
  const hours = computed((): ServiceHours | undefined => {
    if (untimed) return undefined
    const { calculateData } = checkout
    if (delivery.value.delivery_type === 'store') return storeInfo.value
    return calculateData && delivery.value.delivery_type === 'local' && choosesTime(calculateData) ? calculateData.delivery?.local?.info : undefined
  })
  /** Whether the member has to choose the time. */
  let mustChooseTime = asksTime === 'always'
  /** The hours of another store's courier come with the next amounts. */
  const awaitsHours = computed(() => delivery.value.delivery_type === 'local' && !checkout.current && !deliveryTime.value)
  /** Takes the first free time, unless the member has chosen one or has to. */
  function takeFirstTime(): void {
    const [day] = hours.value && !deliveryTime.value && !mustChooseTime && !awaitsHours.value ? bookableDays(hours.value, serverTime()) : []
    if (day?.slots[0]) selectTime({ ...day, ...day.slots[0] })
  }
  watch([hours, deliveryTime, awaitsHours], takeFirstTime)

  /** A time that was chosen for tomorrow is today's after midnight. */
  function renameDay(): void {
    const chosen = delivery.value.buyer_ask_delivery_time
    if (chosen && isToday(chosen.start_date, serverTime())) deliveryTime.value = deliveryTime.value.replace('明天', '今天')
  }
  onShow(renameDay)

  /**
   * The chosen time can pass while the member fills in the rest. If the page shows the time, the member has to choose again;
   * otherwise the next free one is taken.
   */
  function dropPastTime(): void {
    renameDay()
    const chosen = delivery.value.buyer_ask_delivery_time
    if (!chosen || !hasPassed(chosen.end_date, serverTime())) return
    deliveryTime.value = ''
    delivery.value.buyer_ask_delivery_time = undefined
    if (delivery.value.delivery_type === 'store' && !pickupTimeLabel) takeFirstTime()
  }

  return {
    delivery, deliveryTime, storeList, storeInfo, hours, awaitsHours, calculatedDelivery,
    /** Whether the courier's hours may come with the amounts. */
    timed: !untimed,
    address: computed(() => calculatedDelivery.value?.member_address),
    choosePreferred, selectDeliveryType, selectPickupPoint, selectAddress,
    selectTime(time: ChosenTime) {
      isSettled = true
      selectTime(time)
    },
    /** To be called when the member submits the order. */
    settle() {
      isSettled = true
      dropPastTime()
    },
    /** How many cents are missing to the least sum for which a store's courier comes. */
    surplusStartMoney: computed(() => {
      const { delivery: costs, goods_money } = checkout.calculateData ?? {}
      return costs?.delivery_type === 'local' ? Math.max(0, toCents(costs.start_money) - toCents(goods_money)) : 0
    }),
  }
}
