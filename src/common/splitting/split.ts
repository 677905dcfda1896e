/** The state of a group of friends who split an amount, as one visitor sees it. */
import type { SplitActivity, SplitActivityRow, SplitGroup } from '@/types/splitting'
import { validity } from '../coupon/coupon'

export const placesLeft = ({ num, member_list }: SplitGroup) => Math.max(0, num - member_list.length)

/** The visitor's place in the group, with their share once there is one. */
export const ownPlace = ({ group_info, member_id }: SplitActivity) =>
  group_info ? group_info.member_list.find(member => member.member_id === member_id) : undefined

const takesPart = (activity: SplitActivity) =>
  Boolean(ownPlace(activity)) || Number((activity.group_info || undefined)?.header_id) === Number(activity.member_id)

/** Whether the visitor is asked to join the group: they aren't in it, and it isn't full. */
export const isInvited = (activity: SplitActivity) =>
  Boolean(activity.group_info) && !takesPart(activity) && (activity.group_info as SplitGroup).status !== 1

type SplitState = 'open' | 'forming' | 'won' | 'late' | 'over' | 'failed'

/** The state that the visitor sees; undefined for one who comes after the group was full and the activity has ended. */
export function stateOf(activity: SplitActivity): SplitState | undefined {
  const runs = activity.status === 1
  if (!activity.group_info) return runs ? 'open' : 'over'
  switch (activity.group_info.status) {
    case 1: return takesPart(activity) ? 'won' : runs ? 'late' : undefined
    case 2: return 'failed'
    default: return runs ? 'forming' : 'over'
  }
}

/** "10" and "10.50": cents only where there are some. */
export const plainAmount = (money: string) => money.replace(/\.0*$/, '')

type Validity = Pick<SplitActivityRow, 'validity_type' | 'fixed_term' | 'end_time'>

export const splitValidity = ({ validity_type, ...term }: Validity) => validity({ validity_type: validity_type ? 1 : 0, ...term })

/** Masks a nickname so that friends of its owner still recognise it. */
export function maskedName(nickname: string): string {
  const letters = Array.from(new Intl.Segmenter().segment(nickname), ({ segment }) => segment)
  return letters.length < 6 ? nickname : `${letters[0]}****${letters.at(-1)}`
}
