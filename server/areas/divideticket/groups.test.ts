/*
 * Plays through the splitting of coupons and hongbaos by way of the shop's own requests. One
 * scenario runs for both kinds and follows a group from launch to full, then compares the shares
 * with what the last member really received. The other moves the shop's clock past a group's
 * deadline and checks that its members can start again. Four logins are made before each test, and
 * the order of `tokens` tells their parts: the leader, two friends and one who comes too late.
 */
import { beforeEach, expect, test } from 'vitest'
import type { MemberCoupon } from '@/types/coupon'
import type { SplitActivity, SplitGroup } from '@/types/splitting'
import { openTestShop } from '../../desk/testShop'

/**
 * Both tests launch coupon activity 1 as the same first member, who completes it in the first, so
 * groups must not carry over from one test to the next.
 */
const shop = await openTestShop()

/** Two activities in which three friends each split an amount. */
const kinds: { api: string, join: string, activity: Record<string, number>, amount: number }[] = [
  { api: '/divideticket/api/divideticket', join: 'divideticket', activity: { coupon_id: 1 }, amount: 30_00 },
  { api: '/hongbao/api/hongbao', join: 'divide', activity: { hongbao_id: 4 }, amount: 8_88 },
]
type Kind = typeof kinds[number]

let tokens: string[]
beforeEach(async () => {
  tokens = await Promise.all(['user', 'escort', 'newbie', 'escort2'].map(shop.logIn))
})

const launch = ({ api, activity }: Kind, token: string) => shop.post<number>(`${api}/launch`, { token, ...activity })
const join = (kind: Kind, token: string, group_id: number) => shop.post(`${kind.api}/${kind.join}`, { token, group_id })
/**
 * With 0 as `group_id` the answer is the member's lasting group, or an empty string if there is
 * none, which the cast hides.
 */
const group = async ({ api, activity }: Kind, token: string, group_id = 0) =>
  (await shop.post<SplitActivity>(`${api}/info`, { token, ...activity, group_id, inviter_id: 0 })).data.group_info as SplitGroup
/**
 * Rounds because decimal fractions aren't exact: 1.1 * 100 is slightly more than 110.
 */
const cents = (money: string) => Math.round(Number(money) * 100)

test.each(kinds)('when the last friend joins, each gets one share, and the shares add up to the amount ($api)', async kind => {
  const { data: id } = await launch(kind, tokens[0]!)
  // The group just launched is still forming, and that alone bars its leader from a second one.
  expect((await launch(kind, tokens[0]!)).code).toBeLessThan(0)
  // The second member joins twice on purpose. The repeat succeeds without taking a place, so the
  // group fills up only with the third token.
  for (const token of [tokens[1]!, tokens[1]!, tokens[2]!]) expect((await join(kind, token, id)).code).toBe(0)
  expect((await join(kind, tokens[3]!, id)).message).toBe('来晚了，已被瓜分完')

  const { status, member_list } = await group(kind, tokens[0]!)
  const shares = member_list.map(({ money }) => cents(money))
  expect([status, shares.length, shares.reduce((sum, one) => sum + one, 0)]).toEqual([1, 3, kind.amount])
  expect(Math.min(...shares)).toBeGreaterThan(0)
  if ('hongbao_id' in kind.activity) {
    const { data } = await shop.post<{ list: { account_data: string }[] }>('/api/memberaccount/page', {
      token: tokens[2]!, account_type: 'balance', from_type: 'hongbao', related_id: id,
    })
    // Members are listed in the order they joined, so `shares[2]` belongs to the third token.
    expect(data.list.map(({ account_data }) => cents(account_data))).toEqual([shares[2]])
  } else {
    const { data } = await shop.post<{ list: MemberCoupon[] }>('/coupon/api/coupon/memberpage', { token: tokens[2]!, state: 1 })
    // Filters by type, as the member may hold other coupons too.
    expect(data.list.filter(({ type }) => type === 'divideticket').map(({ money }) => cents(money!))).toEqual([shares[2]])
  }
})

test('a group that isn\'t full in time has failed: only its link shows it, and its members are free again', async () => {
  const [kind] = kinds as [Kind]
  const { data: id } = await launch(kind, tokens[0]!)
  await join(kind, tokens[1]!, id)
  // This activity gives a group 24 hours, so 25 are enough to end it while the activity itself
  // goes on.
  await shop.dev('clock/advance', { seconds: 25 * 3600 })
  expect((await join(kind, tokens[2]!, id)).message).toBe('该瓜分团已结束')
  // Without an id the failed group is no longer found; with its id it still is.
  expect([await group(kind, tokens[1]!), await group(kind, tokens[1]!, id)]).toMatchObject(['', { status: 2 }])
  expect((await launch(kind, tokens[1]!)).code).toBe(0)
})
