/** The shop's stores in Hangzhou, and their distance from a place. */
import type { StoreRecord } from '@/types/store'

const at = (hours: number) => hours * 3600

export const stores: StoreRecord[] = [
  {
    store_id: 1, store_name: '塔汶游伴小铺（西湖店）', store_image: 'upload/store/xihu.jpg',
    store_images: [{ pic_path: 'upload/store/xihu.jpg', pic_spec: '750*500' }, { pic_path: 'upload/store/xihu-inside.jpg', pic_spec: '750*500' }],
    latitude: '30.274150', longitude: '120.155150', full_address: '浙江省,杭州市,西湖区', address: '文三路 90 号 1 层', show_address: '',
    telphone: '0571-88001234', open_date: '24 小时，自提和配送 09:00-21:00', status: 1, is_default: 1, is_pickup: 1, is_o2o: 1, is_express: 1,
    time_type: 0, advance_day: 0, most_day: 3, start_time: at(9), end_time: at(21), time_interval: 30, delivery_time: [],
  },
  {
    store_id: 2, store_name: '塔汶游伴小铺（滨江店）', store_image: 'upload/store/binjiang.jpg',
    store_images: [{ pic_path: 'upload/store/binjiang.jpg', pic_spec: '750*500' }],
    latitude: '30.208420', longitude: '120.212030', full_address: '浙江省,杭州市,滨江区', address: '江南大道 288 号 B1 层', show_address: '',
    telphone: '0571-88005678', open_date: '24 小时，自提和配送 10:00-14:00，16:00-22:00', status: 1, is_default: 0, is_pickup: 1, is_o2o: 1, is_express: 0,
    time_type: 0, advance_day: 0, most_day: 2, start_time: at(10), end_time: at(22), time_interval: 60,
    delivery_time: JSON.stringify([{ start_time: at(10), end_time: at(14) }, { start_time: at(16), end_time: at(22) }]),
  },
  {
    store_id: 3, store_name: '塔汶游伴小铺（下沙大学城店）', store_image: 'upload/store/xiasha.jpg', store_images: [],
    latitude: '30.310560', longitude: '120.372480', full_address: '浙江省,杭州市,钱塘区', address: '学林街 1168 号', show_address: '',
    telphone: '0571-88009012', open_date: '装修中，恢复时间请留意公告', status: 0, is_default: 0, is_pickup: 1, is_o2o: 0, is_express: 0,
    time_type: 1, time_week: '1,2,3,4,5', advance_day: 0, most_day: 7, start_time: at(11), end_time: at(20), time_interval: 60, delivery_time: '',
  },
  {
    store_id: 4, store_name: '塔汶游伴小铺（城站店）', store_image: 'upload/store/chengzhan.jpg', store_images: [],
    latitude: '30.243010', longitude: '120.182550', full_address: '浙江省,杭州市,上城区', address: '环城东路 1 号', show_address: '',
    telphone: '', open_date: '', status: 0, is_frozen: { is_frozen: 1 }, is_default: 0, is_pickup: 0, is_o2o: 0, is_express: 0,
  },
]

interface Place {
  latitude: number | string
  longitude: number | string
}

/** Kilometres between two places, with two decimals. */
export function distance(from: Place, to: Place): number {
  const radians = (degrees: number | string) => Number(degrees) * Math.PI / 180
  const [north, other] = [radians(from.latitude), radians(to.latitude)]
  const half = Math.sin((other - north) / 2) ** 2
    + Math.cos(north) * Math.cos(other) * Math.sin((radians(to.longitude) - radians(from.longitude)) / 2) ** 2
  return Math.round(6371 * 2 * Math.asin(Math.sqrt(half)) * 100) / 100
}

export const isOpen = ({ status, is_frozen }: StoreRecord) => status === 1 && !is_frozen?.is_frozen

/** The stores, the nearest first if the member's place is known. */
export function storesFrom(place: Place | undefined, known: readonly StoreRecord[] = stores): StoreRecord[] {
  if (!place) return [...known]
  return known.map(store => ({ ...store, distance: distance(place, store) })).sort((one, other) => one.distance - other.distance)
}

/** The member's place, as the request names it. */
export function placeIn(form: { text(name: 'latitude' | 'longitude'): string }): Place | undefined {
  const [latitude, longitude] = [form.text('latitude'), form.text('longitude')]
  return latitude && longitude ? { latitude, longitude } : undefined
}
