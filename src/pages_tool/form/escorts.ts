/** Escorts among whom a member may choose the one for what he publishes. */
import { sendRequest } from '@/common/request'
import { listOf } from '@/common/values/json'
import type { StoreEscort } from '@/types/hiring'

export type Gender = '不限' | '男' | '女'

export interface ListedEscort {
  id: number
  name: string
  gender: Gender
  image?: string
  /** What he says of himself. */
  strength?: string
  /** Yuan for an hour. */
  price?: string
}

const genders: Record<string, Gender> = { 1: '男', 男: '男', 2: '女', 女: '女' }

/** Those who play this game. What the shop doesn't say of them stays out. */
export async function escortsFor(category_id: number): Promise<ListedEscort[]> {
  const reply = await sendRequest({ url: '/api/store/lists', data: { category_id }, async: false })
  const { list } = reply as { list?: unknown }
  if (!list && reply.code < 0) throw new Error(reply.message)
  return listOf<StoreEscort>(list).map(({ store_id, store_name, gender = '', image, strength, price }) =>
    ({ id: store_id, name: store_name, gender: genders[gender] ?? '不限', image, strength, price }))
}
