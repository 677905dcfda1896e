import { beforeEach, expect, test } from 'vitest'
import type { MemberCoupon } from '@/types/coupon'
import type { GameDrawResult, GameInfo, GameType, GameWinRecord } from '@/types/game'
import type { Member } from '@/types/member'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

let token: string
beforeEach(async () => void (token = await shop.logIn('user')))

const ids: Record<GameType, number> = { cards: 1, egg: 2, turntable: 3 }
const play = (game: GameType) => shop.post<GameDrawResult>(`/${game}/api/${game}/lottery`, { token, id: ids[game] })
const info = async (game: GameType) => (await shop.post<GameInfo>(`/${game}/api/${game}/info`, { token, id: ids[game] })).data
const wins = async (game: GameType) => (await shop.post<{ list: GameWinRecord[] }>('/api/game/recordPage', { token, id: ids[game] })).data.list

async function owned() {
  const { data: { point, balance } } = await shop.post<Member>('/api/member/info', { token })
  const { data: coupons } = await shop.post<{ list: MemberCoupon[] }>('/coupon/api/coupon/memberpage', { token, state: 1 })
  return [point, Math.round(Number(balance) * 100), coupons.list.length]
}

test.each([
  ['turntable', 'nothing', [-20, 0, 0]],
  ['turntable', 'point', [50 - 20, 0, 0]],
  ['egg', 'balance', [-50, 5_00, 0]],
  ['cards', 'coupon', [-10, 0, 1]],
] as const)('%s: a draw that brings %s takes its points and gives the prize at once', async (game, prize, changes) => {
  await shop.dev('game/next', { game, prize })
  const before = await owned()
  const { surplus_num } = await info(game)
  const { data } = await play(game)
  expect((await owned()).map((now, account) => now - before[account]!)).toEqual(changes)
  expect((await info(game)).surplus_num).toBe(surplus_num - 1)
  const isWin = prize !== 'nothing'
  expect([data.is_winning, (await wins(game)).map(({ award_name }) => award_name)]).toEqual(isWin ? [1, [data.award_name]] : [0, []])
})

test.each([
  ['coming', { status: 'coming' }, '活动尚未开始'],
  ['over', { status: 'over' }, '活动已经结束'],
  ['without draws', { draws: 0 }, '您的抽奖次数已用完'],
  ['for others', { level: 3 }, '该活动只有黄金会员等级的会员可参与该活动'],
  ['too expensive', { points: 10_000 }, '积分不足'],
])('a game that is %s can\'t be played, and takes no points', async (_, change, refusal) => {
  for (const game of ['turntable', 'egg', 'cards'] as const) {
    await shop.dev('game/change', { game, ...change })
    const before = await owned()
    expect(await play(game)).toMatchObject({ code: -1, message: refusal })
    expect(await owned()).toEqual(before)
  }
})

test('daily draws come back the next day, others never do', async () => {
  const left = async () => [(await info('cards')).surplus_num, (await info('egg')).surplus_num]
  await play('cards')
  await play('egg')
  expect(await left()).toEqual([4, 5])
  await shop.dev('clock/advance', { seconds: 86_400 })
  expect(await left()).toEqual([5, 5])
})

test('members are led to the newest game that runs', async () => {
  const newest = async () => (await shop.post('/api/game/newestgame')).data
  expect(await newest()).toEqual({ game_type: 'turntable', game_id: 3 })
  await shop.dev('game/change', { game: 'turntable', status: 'over' })
  expect(await newest()).toEqual({ game_type: 'egg', game_id: 2 })
})
