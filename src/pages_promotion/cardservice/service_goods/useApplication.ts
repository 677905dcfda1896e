/** Who does a service for the member, in which store and when. */
import { computed, reactive, ref, shallowRef } from 'vue'
import { useFavourite } from '@/common/goods/useFavourite'
import { useLoginGate } from '@/common/login/useLoginGate'
import { HOME, redirectTo } from '@/common/page/navigation'
import { useDelayedJump } from '@/common/page/useDelayedJump'
import { ask, sendRequest } from '@/common/request'
import { weekdayOf } from '@/common/reservation/slots'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useRecord } from '@/common/useRecord'
import { WEEKDAYS } from '@/common/values/time'
import { usePage } from '@/shell/page'
import { setStorage } from '@/shell/storage'
import type { ReserveHours, ReserveParams, Servicer } from '@/types/reservation'
import type { StoreRecord } from '@/types/store'

export function useApplication() {
  const { query } = usePage()
  const goods_id = Number(query.goods_id) || 0
  const jump = useDelayedJump()
  const favourite = useFavourite()

  function refuse() {
    showToast({ title: '未找到服务信息', mask: true, duration: 2000 })
    return jump(() => redirectTo(HOME), 2000)
  }
  const serviceDetail = useRecord(async () => {
    const reply = await sendRequest({ url: '/cardservice/api/service/detail', data: { goods_id }, async: false })
    return { ...reply, data: reply.data?.goods_sku_detail }
  }, refuse)

  const storeList = shallowRef<StoreRecord[]>([])
  async function loadStores(): Promise<void> {
    const answer = serviceDetail.data && await ask('/api/store/page', { status: 'all', store_ids: serviceDetail.data.sale_store })
    if (answer?.list.length) storeList.value = answer.list
  }

  async function load(): Promise<void> {
    if (!goods_id) return refuse()
    const tellFavourite = favourite.reader()
    void ask('/api/goodscollect/iscollect', { goods_id }, { quiet: true }).then(is_collect => is_collect !== undefined && tellFavourite(is_collect))
    await serviceDetail.load()
    await loadStores()
  }
  useLoginGate(() => void load())

  const storeInfo = shallowRef<StoreRecord>()
  const timeInfo = shallowRef<ReserveHours>()
  const user = shallowRef<Servicer>()
  const disableWeek = computed(() => {
    const open = timeInfo.value?.week.map(Number)
    return open ? WEEKDAYS.filter((_, weekday) => !open.includes(weekday)) : []
  })

  /** Nothing of the store before belongs to this one. */
  async function setStore(chosen: StoreRecord): Promise<void> {
    if (chosen.store_id === storeInfo.value?.store_id && timeInfo.value) return
    storeInfo.value = chosen
    timeInfo.value = user.value = undefined
    const answer = await ask('/store/api/reserve/getTimeConfig', { store_id: chosen.store_id })
    if (answer && storeInfo.value === chosen) timeInfo.value = answer.value
  }

  const serviceList = shallowRef<Servicer[]>([])
  const { busy, once } = useBusy()
  /** True when there is somebody to choose from. */
  const loadServicers = () => once(async () => {
    if (!storeInfo.value) return void showToast({ title: '请先选择门店', mask: true, duration: 1000 })
    const staff = await ask('/store/api/reserve/servicerList', { store_id: storeInfo.value.store_id })
    if (!staff) return
    serviceList.value = staff
    if (!staff.length) showToast({ title: '该门店暂无服务人员', mask: true, duration: 1000 })
    return staff.length > 0
  })

  const slot = ref({ date: '', time: '' })

  function missing(): string | undefined {
    if (!storeInfo.value) return '请选择门店'
    if (!user.value) return '请选择服务人员'
    if (slot.value.date && disableWeek.value.includes(weekdayOf(slot.value.date))) return '该天不支持预约'
    return timeInfo.value && slot.value.time ? undefined : '请选择时间段'
  }

  /** Goes on to what is to be confirmed. */
  function setAdd(): void {
    const title = missing()
    if (title) return showToast({ title })
    const { sku_id } = serviceDetail.data!
    const { uid, username } = user.value!
    const reserveParams: ReserveParams = { goods: JSON.stringify([{ sku_id, uid }]), ...slot.value, store_id: storeInfo.value!.store_id, username }
    setStorage('reserveParams', reserveParams)
    redirectTo('/pages_promotion/cardservice/service_goods/reserve_detail', { goods_id })
  }

  async function editCollection(): Promise<void> {
    const goods = serviceDetail.data
    const done = goods && await favourite.edit(goods, goods.price)
    if (done) showToast({ title: favourite.whetherCollection.value ? '关注成功' : '取消关注' })
  }

  return reactive({
    serviceDetail, storeList, loadStores, storeInfo, setStore, timeInfo, disableWeek, user, serviceList, loadServicers, busy, slot, setAdd,
    whetherCollection: favourite.whetherCollection, editCollection,
  })
}
