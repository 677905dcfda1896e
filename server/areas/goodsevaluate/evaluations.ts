/** What buyers say. */
import type { Evaluation } from '@/types/goods'
import { remember } from '../../desk/memory'
import { memberById } from '../member/members'
import { demoEvaluations } from './demoEvaluations'

export interface GoodsEvaluation extends Omit<Evaluation, 'member_name' | 'member_headimg'> {
  goods_id: number
  member_id: number
  /** Missing for what was bought before the shop kept its orders here. */
  order_id?: number
}

const book = remember(() => ({ evaluations: demoEvaluations() }))

/** The newest first. */
export const evaluationsOf = (goodsId: number): Evaluation[] => book.evaluations
  .filter(({ goods_id }) => goods_id === goodsId)
  .sort((one, other) => other.create_time - one.create_time)
  .map(({ member_id, is_anonymous, scores, create_time, content, images }) => {
    const { nickname, headimg } = memberById(member_id)!
    return { member_name: nickname, member_headimg: is_anonymous ? '' : headimg, is_anonymous, scores, create_time, content, images }
  })

export const addEvaluation = (evaluation: GoodsEvaluation) => void book.evaluations.push(evaluation)

/** What a buyer adds later stands below what he has said. */
export function addToEvaluation(order_id: number, goods_id: number, content: string, images: string) {
  const first = book.evaluations.find(known => known.order_id === order_id && known.goods_id === goods_id)
  if (!first) return
  first.content += `\n追评：${content}`
  first.images = [first.images, images].filter(Boolean).join()
}
