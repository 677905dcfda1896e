/** Escorts among whom a member may choose the one for what he publishes. */
import { ask } from '@/common/ask'
import { listOf, recordOf } from '@/common/values/json'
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

/** Those who play this game, whatever code comes with them; nothing where nobody knows. What the shop doesn't say of them stays out. */
export async function escortsFor(category_id: number): Promise<ListedEscort[] | undefined> {
  const reply = await ask('/api/store/lists', { category_id })
  const { list } = reply.data ?? recordOf<{ list: StoreEscort[] }>(reply.outcome === 'refused' && reply.detail)
  if (!list && reply.outcome !== 'accepted') return undefined
  return listOf<StoreEscort>(list).map(({ store_id, store_name, gender = '', image, strength, price }) =>
    ({ id: store_id, name: store_name, gender: genders[gender] ?? '不限', image, strength, price }))
}
