/** Groups of friends who split an amount. When the last friend joins, each gets a share. */
import type { SplitGroup } from '@/types/splitting'
import { isRunning, newId, now } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { takeCoupon } from '../coupon/coupons'
import { newCouponType } from '../coupon/couponTypes'
import { accountWith, type Account } from '../member/members'
import { changeAccount } from '../memberaccount/ledger'
import type { Activity } from './activities'

/**
 * One attempt to split an activity's amount. Its state isn't stored but follows from the members
 * and the clock, so there is nothing to update when the time runs out.
 */
interface Group {
  group_id: number
  activity: Activity
  /**
   * In the order of joining, the leader first. `cents` is 0 until the group is full; `from` and
   * `until` are set for coupons alone and stay 0 for a hongbao.
   */
  members: { member_id: number, cents: number, from: number, until: number }[]
  start_time: number
  end_time: number
}

const book = remember(() => ({ groups: [] as Group[] }))

/**
 * Fullness is tested before time, so a completed group stays 1 after its deadline. Otherwise 2
 * means that the time ran out and 0 that the group is still forming.
 */
export function stateOf({ members, activity, end_time }: Group): SplitGroup['status'] {
  return members.length >= activity.places ? 1 : end_time <= now() ? 2 : 0
}
/**
 * A visitor who isn't logged in has no id to match, and so is in no group.
 */
const isIn = ({ members }: Group, member: Account | undefined) => members.some(({ member_id }) => member_id === member?.member_id)

/**
 * The group must belong to this very activity object, so an id from another activity finds
 * nothing.
 */
export const groupWith = (activity: Activity, id: number) => book.groups.find(group => group.activity === activity && group.group_id === id)
/**
 * Newest first. `filter` has made a new array, so `reverse` leaves the book in order.
 */
export const groupsOf = (member: Account | undefined, kind: Activity['kind']) =>
  book.groups.filter(group => group.activity.kind === kind && isIn(group, member)).reverse()

/** The group that keeps a member from starting another in this activity: it is forming, or has succeeded. */
export const lastingGroup = (member: Account | undefined, activity: Activity) =>
  groupsOf(member, activity.kind).find(group => group.activity === activity && stateOf(group) !== 2)

/**
 * Both `launch` and `join` go through this, so nobody holds a place in two forming or completed
 * groups of one activity. A failed group doesn't count.
 */
function mustBeFree(member: Account, activity: Activity) {
  if (!isRunning(activity)) refuse('活动已结束')
  if (lastingGroup(member, activity)) refuse('您已参加过该活动')
}

const placeFor = ({ member_id }: Account) => ({ member_id, cents: 0, from: 0, until: 0 })

/**
 * The leader takes the first place at once. The group ends after the activity's hours or with the
 * activity, whichever is sooner: with 24 hours, one launched 5 hours before the end has just 5.
 */
export function launch(member: Account, activity: Activity): number {
  mustBeFree(member, activity)
  const group: Group = {
    group_id: newId(), activity, members: [placeFor(member)], start_time: now(), end_time: Math.min(activity.end_time, now() + activity.hours * 3600),
  }
  book.groups.push(group)
  return group.group_id
}

/** Adds a member to a group, unless they are in it already. */
export function join(member: Account, kind: Activity['kind'], group_id: number) {
  const group = book.groups.find(one => one.activity.kind === kind && one.group_id === group_id) ?? refuse('该瓜分团不存在')
  // Comes before the tests of state, so a member who repeats the request gets no refusal, even if
  // the group has filled up or ended since.
  if (isIn(group, member)) return
  const state = stateOf(group)
  if (state) refuse(state === 1 ? '来晚了，已被瓜分完' : '该瓜分团已结束')
  mustBeFree(member, group.activity)
  group.members.push(placeFor(member))
  // Only the join that takes the last place gets here with state 1. Later newcomers are refused
  // above, so the amount is split once.
  if (stateOf(group) === 1) share(group)
}

/** Splits the amount by chance: whole cents, at least one for each, and nothing is left over. */
function share(group: Group) {
  // For 888 cents and three members the first gets 1 to 592, as 2 * 888 / 3 is 592. If that is
  // 592, 296 are left and the second gets 1 to 295, which keeps a cent for the third, who takes
  // the rest. This needs an amount of at least one cent per member.
  const { activity, members } = group
  let left = activity.cents
  members.forEach((member, index) => {
    const others = members.length - index - 1
    // No share is larger than twice the average of those that are left.
    const most = Math.min(left - others, Math.floor(2 * left / (others + 1)))
    // `Math.random` stays below 1, so the result runs from 1 to `most`. The last member draws
    // nothing and takes what is left, which makes the sum exact.
    member.cents = others ? 1 + Math.floor(Math.random() * most) : left
    left -= member.cents
    give(group, member)
  })
}

/**
 * A hongbao is booked to the member's balance under the group's id, by which the ledger can be
 * searched for it. A coupon is made and handed over at once.
 */
function give({ activity, group_id }: Group, member: Group['members'][number]) {
  const { kind, name, at_least, goods, fixed_term, end_time } = activity
  if (kind === 'hongbao') {
    changeAccount({
      member_id: member.member_id, account_type: 'balance', account_data: member.cents, from_type: 'hongbao', remark: name, type_tag: group_id, related_id: group_id,
    })
    return
  }
  // Shares differ, so each member gets a coupon type of their own, worth exactly their cents. A
  // term in days goes with an end of 0; without a term the coupon ends with the activity.
  const coupon = takeCoupon(newCouponType({
    coupon_name: name, off: member.cents, at_least, goods, shared: true, fixed_term, end_time: fixed_term ? 0 : end_time,
  }), accountWith(member.member_id))
  // Changes the entry inside the group, from which `recordOf` later reads the dates.
  Object.assign(member, { from: now(), until: coupon.end_time })
}

/**
 * `launch` puts the leader in first and nothing removes members, so `members[0]` exists. Names and
 * pictures are looked up at each call rather than kept in the group. Money is an empty text until
 * the shares are drawn.
 */
export function recordOf(group: Group): SplitGroup {
  const { group_id, activity, members, start_time, end_time } = group
  const leader = accountWith(members[0]!.member_id)
  return {
    group_id, header_id: leader.member_id, header_nickname: leader.nickname, header_headimg: leader.headimg, num: activity.places,
    status: stateOf(group), start_time, end_time,
    member_list: members.map(({ member_id, cents, from, until }) => ({
      member_id, headimg: accountWith(member_id).headimg, money: cents ? moneyText(cents) : '', coupon_start_time: from, coupon_end_time: until,
    })),
  }
}
