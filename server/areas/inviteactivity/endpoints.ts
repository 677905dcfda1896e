/** Members who bring enough friends while the activity runs can claim its reward. */
import { days, isRunning, today } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { newcomersOf, type Account } from '../member/members'
import { changeAccount } from '../memberaccount/ledger'

const NEEDED = 5
const activity_name = '召集队友 领开黑红包'
const reward = 30_00

const activity = remember(() => ({
  start_time: today() - days(38),
  end_time: today() + days(23) - 1,
  claimed: new Set<number>(),
}))

function standingOf(member?: Account) {
  const friends = member ? newcomersOf(member, activity) : []
  const claimed = member !== undefined && activity.claimed.has(member.member_id)
  return {
    invite_list: friends.map(({ member: { headimg } }) => ({ invitee_headimg: headimg })),
    progress: Math.min(100, Math.floor(friends.length / NEEDED * 100)),
    claimed, can_claim: !claimed && friends.length >= NEEDED,
  }
}

shop.forAnyone('/inviteactivity/api/invite/info', (_, visitor) => isRunning(activity)
  ? {
      activity_name, reward_name: `${reward / 100} 元余额红包`, reward_image: 'upload/gift/hongbao.png',
      start_time: activity.start_time, end_time: activity.end_time,
      remark: `活动期间邀请 ${NEEDED} 位好友注册，即可领取奖励，每人限领一次。好友须通过您分享的链接首次注册。奖励存入余额，请在活动结束前领取。`,
      ...standingOf(visitor),
    }
  : null)

shop.forMember('/inviteactivity/api/invite/claim', (_, member) => {
  if (!isRunning(activity)) refuse('活动已结束')
  const { claimed, can_claim } = standingOf(member)
  if (claimed) refuse('您已领取过奖励')
  if (!can_claim) refuse('邀请的好友还不够')
  activity.claimed.add(member.member_id)
  changeAccount({ member_id: member.member_id, account_type: 'balance', account_data: reward, from_type: 'inviteactivity', remark: activity_name })
})
