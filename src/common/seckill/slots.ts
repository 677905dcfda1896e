/** The hours of flash sales, in seconds after midnight by the shop's clock. */
import type { SeckillSlot } from '@/types/seckill'
import { midnightOf, nextMidnight } from '../values/time'

type Hours = Partial<Pick<SeckillSlot, 'seckill_start_time' | 'seckill_end_time'>>

/** When a slot begins and ends on the day of a moment, or on the next one. */
export function momentsOf({ seckill_start_time = 0, seckill_end_time = 0 }: Hours, now: number, tomorrow = false) {
  const midnight = tomorrow ? nextMidnight(now) : midnightOf(now)
  return { begins: midnight + seckill_start_time, ends: midnight + seckill_end_time }
}

/** The reason why a slot isn't on sale now; undefined while it is. */
export function closedReason(hours: Hours, now: number): string | undefined {
  const { begins, ends } = momentsOf(hours, now)
  if (begins <= now && now < ends) return
  return now < begins && begins < ends ? '限时秒杀活动还未开始' : '限时秒杀活动已结束'
}
