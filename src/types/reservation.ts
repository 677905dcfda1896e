/** Services that a store does at a time of the member's choice. */
import type { PageFields } from './api'
import type { GoodsReply } from './goods'
import type { MoneyText, Word } from './member'

export interface ServiceGoods {
  goods_id: number
  goods_name: string
  goods_image: string
  price: MoneyText
  sale_num: number
}

/** The record of a service. `sale_store` has the ids of the stores that do it, for "/api/store/page". */
export type ServiceDetail = GoodsReply & { sale_store: string }

/** An employee of the store who does the service. */
export interface Servicer {
  uid: number
  username: string
}

type ClockTime = `${number}:${number}`

/** The days and hours in which a store takes reservations. */
export interface ReserveHours {
  /** The open weekdays from 0, Sunday; numbers or texts. */
  week?: (number | string)[]
  /** Such as "09:00"; the last slot may begin at `end_time`. */
  start_time: ClockTime
  end_time: ClockTime
  /** Hours from one slot to the next, such as 0.5. */
  interval: number | string
}

/** A reservation to make. `goods` is the JSON text of a list with one `sku_id` and the `uid` of its servicer. */
export interface ReserveParams {
  goods: string
  /** Such as "2026-03-05" and "10:00". */
  date: string
  time: string
  store_id: number
  username: string
}

export interface Reservation {
  reserve_id: number
  /** "wait_confirm" and "wait_to_store" can be called off; the shop knows further ones. */
  reserve_state: string
  reserve_state_name: string
  create_time: number
  reserve_time: number
  item: { sku_image: string, goods_name: string, username: string }[]
  remark: string
  nickname: string
  store_name: string
  latitude: number | string
  longitude: number | string
}

interface ReserveState {
  name: string
  state: Word
}

export interface ReservationEndpoints {
  '/cardservice/api/servicescategory/lists': { answer: { category_id: number, category_name: string }[] }
  '/cardservice/api/service/page': {
    asked: PageFields & { service_category: number | '' }
    answer: { list: ServiceGoods[], count?: number, page_count?: number }
  }
  '/cardservice/api/service/detail': { asked: { goods_id: number }, answer: { goods_sku_detail?: ServiceDetail } }
  '/store/api/reserve/getTimeConfig': { asked: { store_id: number }, answer: { value?: ReserveHours } }
  '/store/api/reserve/servicerList': { asked: { store_id: number }, answer: Servicer[] }
  '/store/api/reserve/addreserve': { asked: ReserveParams & { remark: string, relaname: '', tel: '' }, answer: null }
  /** The states by which members can filter their reservations: a record by key, or a list. */
  '/store/api/reserve/status': { answer: Record<string, ReserveState> | ReserveState[] }
  '/store/api/reserve/lists': {
    asked: PageFields & { reserve_state: string }
    answer: { list: Reservation[], count?: number, page_count?: number }
  }
  '/store/api/reserve/detail': { asked: { reserve_id: number }, answer: Reservation }
  '/store/api/reserve/cancel': { asked: { reserve_id: number }, answer: null }
}
