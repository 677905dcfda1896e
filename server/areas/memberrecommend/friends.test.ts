/*
 * Checks what inviters gain from friends: the reward for each one, and the reward for several that
 * must be claimed. Friends arrive through the `member/bring` control, and the results are read
 * back over HTTP. The tests compare most results with the friends and balance read at their start,
 * so they don't depend on how many the shop begins with. The helpers share one token, renewed
 * before each test.
 */
import { beforeEach, expect, test } from 'vitest'
import type { InviteActivity, RecommendActivity, RecommendRecord } from '@/types/inviting'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let token: string
// The helpers read this variable at each call, so when the last test assigns another login, they
// all act for that member.
beforeEach(async () => void (token = await shop.logIn('user')))

const ask = async <Data>(path: string, fields = {}) => (await shop.post<Data>(path, { token, ...fields })).data
/**
 * The page size is well above the limit of 20, so one page holds all friends.
 */
const friends = async () => (await ask<{ list: RecommendRecord[] }>('/memberrecommend/api/memberrecommend/lists', { page_size: 100 })).list
const invitation = () => ask<InviteActivity>('/inviteactivity/api/invite/info')
/**
 * Posts directly, because `ask` returns only the data and drops the code.
 */
const claim = async () => (await shop.post('/inviteactivity/api/invite/claim', { token })).code
const balance = async () => Number((await ask<{ balance: string }>('/api/memberaccount/info', { account_type: 'balance' })).balance)

test('a friend who registers earns the inviter a reward once; an older member who is bound earns the inviter nothing', async () => {
  const [known, held] = [await friends(), await balance()]
  await shop.dev('member/bring', { account: 'user' })
  const after = await friends()
  expect(after).toHaveLength(known.length + 1)
  // The newest friend comes first in the list.
  expect(after[0]).toMatchObject({ balance: '5.00', point: 50, coupon_num: 1 })
  expect(await balance() - held).toBe(5)

  const older = await shop.logIn('newbie')
  // Binding the older member twice shows that neither the first nor a repeated attempt earns
  // anything.
  for (let time = 0; time < 2; time++) await shop.post('/api/Member/alterShareRelation', { token: older, share_member: 1001 })
  expect([await friends(), await balance() - held]).toEqual([after, 5])
})

test('friends beyond the limit are counted, but earn nothing', async () => {
  const { max_fetch } = await ask<RecommendActivity>('/memberrecommend/api/memberrecommend/info')
  const held = await balance()
  const room = max_fetch - (await friends()).length
  // The `<=` brings one friend more than there is room for. With 6 friends listed and a limit of
  // 20, 15 arrive and 14 of them earn, which makes 70.
  for (let friend = 0; friend <= room; friend++) await shop.dev('member/bring', { account: 'user' })
  expect((await friends())[0]).toMatchObject({ balance: '0.00', point: 0, coupon_num: 0 })
  expect(await balance() - held).toBe(room * 5)
})

test('the reward for several friends can be claimed a single time, when there are enough of them, while the activity runs', async () => {
  const held = await balance()
  expect([await invitation(), await claim()]).toMatchObject([{ progress: 80, can_claim: false, claimed: false }, -1])
  await shop.dev('member/bring', { account: 'user' })
  expect(await invitation()).toMatchObject({ progress: 100, can_claim: true })
  const codes = [await claim(), await claim()]
  // Of the 35, 5 are the reward for the friend just brought, and 30 come from the claim that
  // succeeded.
  expect([codes, await invitation(), await balance() - held]).toMatchObject([[0, -1], { can_claim: false, claimed: true }, 35])

  token = await shop.logIn('escort')
  // Five friends would be enough, as one moved the progress from 80 to 100 above, and this member
  // hasn't claimed yet. So the refusal must come from the time that has run out.
  for (let friend = 0; friend < 5; friend++) await shop.dev('member/bring', { account: 'escort' })
  await shop.dev('clock/advance', { seconds: 40 * 86_400 })
  expect([await invitation(), await claim()]).toEqual([null, -1])
})
