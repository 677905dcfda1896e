/** The addresses to which members have goods sent. */
import type { AddressType, MemberAddress } from '@/types/address'
import type { StoreRecord } from '@/types/store'
import { remember } from '../../desk/memory'
import { ownOf, type Account } from '../member/members'
import { distance, isOpen } from '../store/stores'

export interface KnownAddress extends MemberAddress {
  member_id: number
}

const hangzhou = { province_id: 330000, city_id: 330100, community_id: 0, telephone: '' }

export const book = remember(() => ({
  addresses: ([
    {
      name: '林小满', mobile: '13800010001', district_id: 330106, full_address: '浙江省-杭州市-西湖区', address: '文三路 128 号 3 幢 502 室',
      latitude: 30.2769, longitude: 120.1412, is_default: 1, type: 1,
    },
    {
      name: '林小满（公司）', mobile: '13800010001', district_id: 330108, full_address: '浙江省-杭州市-滨江区', address: '网商路 599 号 2 号楼前台',
      latitude: 30.1899, longitude: 120.1901, is_default: 0, type: 1,
    },
    {
      name: '林小满', mobile: '13800010001', district_id: 330106, full_address: '浙江省-杭州市-西湖区', address: '文三路 128 号 3 幢 502 室',
      latitude: 30.2769, longitude: 120.1412, is_default: 1, type: 2,
    },
    {
      name: '妈妈', mobile: '13700020002', district_id: 330112, full_address: '浙江省-杭州市-临安区', address: '锦城街道衣锦街 18 号',
      latitude: 30.2336, longitude: 119.7247, is_default: 0, type: 2,
    },
  ] as const).map((address, index): KnownAddress => ({ id: index + 1, member_id: 1001, ...hangzhou, ...address })),
}))

/** The default one first. */
export const addressesOf = (member: Account, type: AddressType) => ownOf(member, book.addresses)
  .filter(address => address.type === type)
  .sort((one, other) => other.is_default - one.is_default)

export const defaultAddress = (member: Account, type: AddressType) => addressesOf(member, type).find(({ is_default }) => is_default)

/** Makes an address the default of its type. */
export function makeDefault({ id, member_id, type }: KnownAddress) {
  for (const address of book.addresses) {
    if (address.member_id === member_id && address.type === type) address.is_default = address.id === id ? 1 : 0
  }
}

const COURIER_RANGE = 10

/** Tells whether a store's own courier delivers to an address. If the address has no position, its city decides. */
export const reaches = (store: StoreRecord, address: MemberAddress) => isOpen(store) && store.is_o2o === 1
  && (address.latitude ? distance(store, address) <= COURIER_RANGE : address.city_id === hangzhou.city_id)
