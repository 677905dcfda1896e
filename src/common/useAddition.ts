import type { ApiResponse } from '@/types/api'
import { UNREADABLE } from './request'

/** Adds a record once: where the shop's answer got lost, the next try first looks whether it is there. */
export function useAddition<Fields extends object>(
  add: (record: Fields) => Promise<ApiResponse<unknown>>, find: () => Promise<ApiResponse<{ list: Partial<Fields>[] }>>,
) {
  let unheard = false

  /** It is the same one if it agrees in what `telling` names. */
  return async function addOnce(record: Fields, telling: (keyof Fields)[]): Promise<ApiResponse<unknown>> {
    if (unheard) {
      const known = await find()
      if (!known.data) return known
      if (known.data.list.some(one => telling.every(field => one[field] === record[field]))) return { code: 0, message: '添加成功', data: null }
    }
    unheard = true
    const reply = await add(record)
    unheard = reply.code === UNREADABLE
    return reply
  }
}
