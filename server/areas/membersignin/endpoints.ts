/** Members sign in once a day, and a row of days brings more. */
import type { SignReward } from '@/types/signIn'
import { today } from '../../desk/clock'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { rowOfDays, SIGN_CYCLE } from '../member/members'
import { changeAccount } from '../memberaccount/ledger'

const rewards: Required<SignReward>[] = [
  { day: 1, point: 5, growth: 2 }, { day: 3, point: 10, growth: 5 }, { day: 7, point: 20, growth: 10 }, { day: 15, point: 50, growth: 20 },
  { day: 30, point: 120, growth: 60 },
]

shop.forAnyone('/api/membersignin/getSignStatus', () => ({ is_use: 1 }))
shop.forMember('/api/membersignin/issign', (_, { signed_on }) => signed_on === today() ? 1 : 0)
shop.forAnyone('/api/membersignin/award', () => ({ cycle: SIGN_CYCLE, reward: rewards }))

shop.forMember('/api/membersignin/signin', (_, member) => {
  if (member.signed_on === today()) refuse('今天已签到')
  const day = rowOfDays(member) + 1
  Object.assign(member, { sign_days_series: day, signed_on: today() })
  const due = rewards.filter(reward => reward.day === 1 || reward.day === day)
  const given = { point: due.reduce((sum, { point }) => sum + point, 0), growth: due.reduce((sum, { growth }) => sum + growth, 0) }
  const entry = { member_id: member.member_id, from_type: 'signin', remark: `连续签到 ${day} 天`, type_tag: today() } as const
  changeAccount({ ...entry, account_type: 'point', account_data: given.point })
  changeAccount({ ...entry, account_type: 'growth', account_data: given.growth })
  return given
})
