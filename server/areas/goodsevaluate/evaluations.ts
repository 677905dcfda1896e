/** What buyers say. */
import type { Evaluation } from '@/types/goods'
import { now } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { demoEvaluations } from './demoEvaluations'

const book = remember(() => ({
  evaluations: demoEvaluations.map(({ hoursAgo, ...said }) => ({ ...said, create_time: now() - hoursAgo * 3600 })),
}))

/** The newest first. */
export const evaluationsOf = (goodsId: number): Evaluation[] => book.evaluations
  .filter(({ goods_id }) => goods_id === goodsId)
  .sort((one, other) => other.create_time - one.create_time)
  .map(({ goods_id: _, ...evaluation }) => evaluation)
