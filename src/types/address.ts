import type { PageFields } from './api'
import type { Flag } from './member'

/** An address that a member has goods sent to. */
export interface MemberAddress {
  id: number
  name: string
  mobile: string
  /** Another number to call. */
  telephone: string
  province_id: number
  city_id: number
  /** Empty for a city without districts. */
  district_id: number | ''
  community_id: number
  /** The street. */
  address: string
  /** Region names joined by "-". */
  full_address: string
  latitude: number | string
  longitude: number | string
  is_default: Flag
  /** 1 by parcel, 2 by a store's own courier. */
  type: AddressType
  /** Why the chosen store can't deliver to this address; missing where it can. */
  local_data?: string
}

export type AddressType = 1 | 2

export interface AddressEndpoints {
  /** With a `store_id`, addresses that this store can't deliver to have their `local_data`. */
  '/api/memberaddress/page': { asked: PageFields & { type: AddressType, store_id: number }, answer: { list: MemberAddress[], count?: number } }
  /** Answers above 0 when it is done. */
  '/api/memberaddress/setdefault': { asked: { id: number }, answer: number }
  '/api/memberaddress/delete': { asked: { id: number }, answer: null }
  '/api/memberaddress/info': { asked: { id: number }, answer: MemberAddress | null }
  '/api/memberaddress/add': { asked: Omit<MemberAddress, 'id' | 'local_data'>, answer: number }
  '/api/memberaddress/edit': { asked: Omit<MemberAddress, 'local_data'>, answer: number }
}
