/** Buyers' evaluations of goods. */
import type { GoodsEvaluation as Evaluation } from '@/types/goods'
import { remember } from '../../desk/memory'
import { memberById } from '../member/members'
import { demoEvaluations } from './demoEvaluations'

export interface GoodsEvaluation extends Omit<Evaluation, 'member_name' | 'member_headimg'> {
  goods_id: number
  member_id: number
  /** Missing for purchases from before the shop opened. */
  order_id?: number
}

const book = remember(() => ({ evaluations: demoEvaluations() }))

/** The newest first. */
export const evaluationsOf = (goodsId: number): Evaluation[] => book.evaluations
  .filter(({ goods_id }) => goods_id === goodsId)
  .sort((one, other) => other.create_time - one.create_time)
  .map(({ member_id, goods_id: _, order_id: __, ...said }) => {
    const { nickname, headimg } = memberById(member_id)!
    return { ...said, member_name: nickname, member_headimg: said.is_anonymous ? '' : headimg }
  })

export const addEvaluation = (evaluation: GoodsEvaluation) => void book.evaluations.push(evaluation)

/** Adds a buyer's later remark to their evaluation. */
export function addToEvaluation(order_id: number, goods_id: number, content: string, images: string) {
  const first = book.evaluations.find(known => known.order_id === order_id && known.goods_id === goods_id)
  if (!first) return
  Object.assign(first, { again_content: content, again_images: images, again_is_audit: 1 })
}
