/** A group as pages hold it. Numbers may come as text. */
import type { PintuanGroup, RewardType } from '@/types/groupBuying'

export function readGroup(reply: PintuanGroup): PintuanGroup {
  const { status, group_id, head_id, pintuan_num, pintuan_count, end_time, member_list } = reply
  return {
    ...reply,
    status: Number(status) as PintuanGroup['status'],
    group_id: Number(group_id),
    head_id: Number(head_id),
    pintuan_num: Number(pintuan_num),
    pintuan_count: Number(pintuan_count),
    end_time: Number(end_time),
    member_list: (member_list ?? []).map(({ member_id, member_img }) => ({ member_id: Number(member_id), member_img })),
  }
}

export const placesLeft = ({ pintuan_num, pintuan_count }: Pick<PintuanGroup, 'pintuan_num' | 'pintuan_count'>) => Math.max(0, pintuan_num - pintuan_count)

/** What those get whom the lot passes over. */
export function rewardName(type: RewardType | number | undefined, amount: number | undefined): string {
  switch (Number(type)) {
    case 1:
    case 2: return `￥${amount}`
    case 3: return '优惠券'
    case 4: return `${amount}积分`
    default: return ''
  }
}

export function rewardText(...reward: Parameters<typeof rewardName>): string {
  const name = rewardName(...reward)
  return name && `返${name}`
}
