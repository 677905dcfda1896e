/** The conditions that escorts must meet to take an order. */
import { adjustAccount } from '../memberaccount/adjust'
import { days, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { earnedLevel, escortCard, withLevel } from './levels'
import { accountNamed, type Account } from './members'
import { refuse } from '../../desk/refusal'

export function mustPassGates(escort: Account) {
  if (!escort.is_auth) refuse('请先完成实名认证')
  if (!escort.has_deposit) refuse('请先缴纳保障服务')
  if (!escort.member_level_type || !escort.level_expire_time) refuse('请先缴纳会费')
  if (escort.level_expire_time <= now()) refuse('会员卡已过期，请续费后再抢单')
}

const cards = {
  valid: () => withLevel(escortCard, now() + days(300)),
  expired: () => withLevel(escortCard, now() - days(1)),
  none: () => withLevel(earnedLevel, 0),
}

control('escort/gates', 'Gives or takes what an escort needs to take orders: real-name check, deposit and member card.', {
  account: 'escort', real_name: ['passed', 'missing'], deposit: ['paid', 'unpaid'], card: ['valid', 'expired', 'none'],
}, ({ account, real_name, deposit, card }) => {
  const escort = accountNamed(account)
  Object.assign(escort, { is_auth: real_name === 'passed' ? 1 : 0, has_deposit: deposit === 'paid', ...cards[card]() } satisfies Partial<Account>)
  if (deposit === 'paid') adjustAccount(escort, 'growth', 200)
})
