/** The members of the shop and their logins. */
import { randomBytes } from 'node:crypto'
import type { Member } from '@/types/member'
import { days, midnight, now } from '../../desk/clock'
import { control, glance } from '../../desk/controls'
import { games } from '../goodscategory/games'
import { heldBy, type AccountType } from '../memberaccount/ledger'
import { earnedLevel, escortCard, withLevel } from './levels'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'

/** A member as the shop keeps him, with the password itself. What he owns is in the ledger. */
export interface Account extends Omit<Member, 'password' | AccountType> {
  password: string
}

interface Login {
  member_id: number
  /** The next reply hands out a new token; the old one stays good for requests that are under way. */
  due?: boolean
}

export const demoPassword = 'demo1234'

const shopMembers = remember(() => ({
  accounts: demoAccounts(),
  logins: new Map<string, Login>(),
  /** Who brought whom, by member id. */
  inviters: new Map<number, number>(),
}))

export const allMembers = (): readonly Account[] => shopMembers.accounts
export const memberById = (id: number) => shopMembers.accounts.find(account => account.member_id === id)
export const memberByName = (username: string) => shopMembers.accounts.find(account => account.username === username)
/** For the controls, which know members by their account. */
export const accountNamed = (username: string) => memberByName(username) ?? refuse(`There is no account "${username}".`)
export const memberByMobile = (mobile: string) => shopMembers.accounts.find(account => account.mobile !== '' && account.mobile === mobile)

export function memberOf(token: string): Account | undefined {
  const login = shopMembers.logins.get(token)
  return login && memberById(login.member_id)
}

/** The token of a new login; earlier ones stay good. */
export function logIn(account: Account): string {
  const token = randomBytes(20).toString('hex')
  shopMembers.logins.set(token, { member_id: account.member_id })
  return token
}

export const isLoggedIn = (id: number) => [...shopMembers.logins.values()].some(login => login.member_id === id)

/** What a reply to this login carries beside its data. */
export function renewal(token: string): { refreshtoken?: string } {
  const login = shopMembers.logins.get(token)
  const account = login?.due && memberById(login.member_id)
  if (!login || !account) return {}
  login.due = false
  return { refreshtoken: logIn(account) }
}

export function addMember(known: Partial<Account>): Account {
  const account = newAccount(Math.max(...shopMembers.accounts.map(({ member_id }) => member_id)) + 1, known)
  shopMembers.accounts.push(account)
  return account
}

/** The first invitation counts, and nobody invites himself. */
export function bindInviter(member: Account, inviter: number) {
  if (inviter === member.member_id || !memberById(inviter)) refuse('邀请人不存在')
  if (!shopMembers.inviters.has(member.member_id)) shopMembers.inviters.set(member.member_id, inviter)
}

/** The member as he travels: without his password. */
export const recordOf = (account: Account): Member => ({
  ...account,
  password: account.password ? 1 : 0,
  balance: moneyText(heldBy(account.member_id, 'balance')),
  balance_money: moneyText(heldBy(account.member_id, 'balance_money')),
  point: heldBy(account.member_id, 'point'),
  growth: heldBy(account.member_id, 'growth'),
})

function newAccount(id: number, known: Partial<Account>): Account {
  return {
    member_id: id, member_type: 0, status: 1,
    username: `member${id}`, is_edit_username: 1, nickname: `会员${id}`, headimg: '', realname: '', sex: 0, birthday: 0,
    mobile: '', password: '', province_id: 0, city_id: 0, district_id: 0, address: '', full_address: '', sign: '', signature: '',
    ...withLevel(earnedLevel, 0),
    coupon_num: 0, sign_days_series: 0, is_fenxiao: 0, member_code: String(86_000_000 + id * 7919), is_auth: 0,
    escort_order_remind: 0, designated_order_remind: 0, designated_voice_remind: 0, category_voice_remind: '',
    ...known,
  }
}

function demoAccounts(): Account[] {
  const hangzhou = { province_id: 330000, city_id: 330100, district_id: 330106, full_address: '浙江省-杭州市-西湖区' }
  const escort: Partial<Account> = {
    member_type: 1, is_auth: 1, ...withLevel(escortCard, now() + days(300)), is_edit_username: 0,
    escort_order_remind: 1, designated_order_remind: 1, designated_voice_remind: 1,
    category_voice_remind: JSON.stringify(Object.fromEntries(games.map(({ category_id }) => [category_id, 1]))),
  }
  return [
    newAccount(1001, {
      username: 'user', nickname: '小满不加班', headimg: 'upload/avatar/xiaoman.jpg', mobile: '13800010001', sex: 2,
      realname: '林小满', birthday: midnight('1998-05-21'), ...hangzhou, address: '文三路 128 号 3 幢 502 室',
      sign: '下班后只想躺平上分', sign_days_series: 3, is_fenxiao: 1,
    }),
    newAccount(1002, {
      ...escort, username: 'escort', nickname: '沈知意', headimg: 'upload/avatar/shenzhiyi.jpg', mobile: '13800010002', sex: 2,
      realname: '沈知意', birthday: midnight('2000-11-08'), ...hangzhou, address: '古墩路 66 号',
      sign: '声音甜，不压力队友',
    }),
    newAccount(1003, {
      ...escort, username: 'escort2', nickname: '阿野带飞', headimg: 'upload/avatar/aye.jpg', mobile: '13800010003', sex: 1,
      realname: '周野', birthday: midnight('1997-02-14'), sign: '打野位，稳，话不多',
    }),
    newAccount(1004, { username: 'disabled', nickname: '旧时光杂货铺', headimg: 'upload/avatar/jiushiguang.jpg', mobile: '13800010004', status: 0 }),
    newAccount(1005, { username: 'newbie', nickname: '刚下载的阿柚' }),
  ].map(account => ({ ...account, password: demoPassword }))
}

const loginsOf = (username: string) => {
  const { member_id } = accountNamed(username)
  return [...shopMembers.logins].filter(([, login]) => login.member_id === member_id)
}

glance('accounts', 'All members.', () =>
  shopMembers.accounts.map(({ member_id, username, nickname, member_type, status }) => ({ member_id, username, nickname, member_type, status })))

control('member/login', 'Logs an account in without its password; answers the token and the member record.', { account: 'user' }, ({ account }) => {
  const member = accountNamed(account)
  return { token: logIn(member), member: recordOf(member) }
})

control('member/expire', 'Ends all logins of an account.', { account: 'user' }, ({ account }) => {
  for (const [token] of loginsOf(account)) shopMembers.logins.delete(token)
})

control('member/renew', 'Gives each login of an account a new token with its next reply.', { account: 'user' }, ({ account }) => {
  for (const [, login] of loginsOf(account)) login.due = true
})

control('member/status', 'Disables an account or enables it again.', { account: 'user', status: ['disabled', 'enabled'] }, ({ account, status }) => {
  accountNamed(account).status = status === 'enabled' ? 1 : 0
})

control('member/type', 'Makes an account a user (0) or an escort (1).', { account: 'user', member_type: 1 }, ({ account, member_type }) => {
  accountNamed(account).member_type = member_type
})
