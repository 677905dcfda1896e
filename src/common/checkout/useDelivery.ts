/** How an order gets to its buyer: by parcel, by a store's courier, or fetched by himself. */
import { computed, ref, watch } from 'vue'
import { getStorage, setStorage } from '@/shell/storage'
import { store } from '@/store/state'
import type { Delivery, DeliveryOffer, PaymentData } from '@/types/checkout'
import type { ServiceHours, StoreRecord } from '@/types/store'
import { getLocation } from '../phone/phone'
import { serverTime } from '../serverClock'
import { toCents } from '../values/cents'
import { choosesTime } from './checks'
import { bookableDays, type BookableDay, type TimeSlot } from './timeSlots'
import type { CheckoutCycle } from './useCheckoutCycle'

export type ChosenTime = Pick<BookableDay, 'month'> & Pick<TimeSlot, 'time' | 'start_date' | 'end_date'>

export function useDelivery(checkout: CheckoutCycle) {
  const delivery = computed(() => checkout.orderCreateData.delivery as Partial<Delivery>)
  /** The chosen time in words. */
  const deliveryTime = ref('')

  const storeList = computed(() =>
    checkout.paymentData?.delivery.express_type.find(({ name }) => name === delivery.value.delivery_type)?.store_list ?? [])
  const storeInfo = computed(() => storeList.value.find(({ store_id }) => store_id === delivery.value.store_id))

  /** The way that the member took last, while the shop still offers it. */
  function choosePreferred({ delivery: { express_type }, member_account }: PaymentData): void {
    const last = delivery.value.delivery_type ?? (getStorage<Delivery>('delivery') || undefined)?.delivery_type
    const type = express_type.find(({ name }) => name === last) ?? express_type[0]
    if (type) choose(type, member_account)
  }

  function choose({ name, title, store_list = [] }: DeliveryOffer, { nickname, mobile }: PaymentData['member_account']): void {
    if (name === delivery.value.delivery_type) return
    deliveryTime.value = ''
    const { orderCreateData } = checkout
    orderCreateData.delivery = { delivery_type: name, delivery_type_name: title, ...store_list[0] && { store_id: store_list[0].store_id } }
    setStorage('delivery', orderCreateData.delivery)
    if (name === 'express') return
    orderCreateData.member_address ??= { name: nickname, mobile }
    if (!store.location) getLocation()
  }

  function selectDeliveryType(type: DeliveryOffer): void {
    if (type.name === delivery.value.delivery_type) return
    choose(type, checkout.paymentData!.member_account)
    void checkout.payment()
  }

  function selectPickupPoint({ store_id }: StoreRecord): void {
    if (store_id === delivery.value.store_id) return
    deliveryTime.value = ''
    const { delivery_type, delivery_type_name } = delivery.value as Delivery
    checkout.orderCreateData.delivery = { delivery_type, delivery_type_name, store_id }
    setStorage('delivery', { delivery_type, delivery_type_name, store_id })
    void checkout.payment()
  }

  function selectTime({ month, time, start_date, end_date }: ChosenTime): void {
    deliveryTime.value = `${month}(${time})`
    delivery.value.buyer_ask_delivery_time = { start_date, end_date }
  }

  /** When the store, or its courier, has time. */
  const hours = computed((): ServiceHours | undefined => {
    const { calculateData } = checkout
    if (delivery.value.delivery_type === 'store') return storeInfo.value
    return calculateData && delivery.value.delivery_type === 'local' && choosesTime(calculateData) ? calculateData.delivery?.local?.info : undefined
  })
  // Until the member says otherwise it's the first that there is.
  watch([hours, deliveryTime], () => {
    const [day] = hours.value && !deliveryTime.value ? bookableDays(hours.value, serverTime()) : []
    if (day?.slots[0]) selectTime({ month: day.month, ...day.slots[0] })
  })

  return {
    delivery, deliveryTime, storeList, storeInfo, hours, choosePreferred, selectDeliveryType, selectPickupPoint, selectTime,
    /** Cents that a store's courier still waits for. */
    surplusStartMoney: computed(() => {
      const { delivery: costs, goods_money } = checkout.calculateData ?? {}
      return costs?.delivery_type === 'local' ? Math.max(0, toCents(costs.start_money) - toCents(goods_money)) : 0
    }),
  }
}
