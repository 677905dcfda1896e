// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { store } from '@/store/state'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { GameDrawResult, GameInfo } from '@/types/game'
import { admits, useGame } from './useGame'

const INFO = '/turntable/api/turntable/info'
const DRAW = '/turntable/api/turntable/lottery'
const POINTS = '/api/memberaccount/info'

const info: Partial<GameInfo> = { status: 1, surplus_num: 3, points: 20, level_id: 0, award: [] }

let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  logIn(7)
  shop.answers[INFO] = () => info
  shop.answers[POINTS] = () => ({ point: 100 })
})

async function open(reveal?: Parameters<typeof useGame>[1]) {
  const { used: game, ...page } = openPage(() => useGame('turntable', reveal), { query: { id: '3' } })
  await flushPromises()
  return { game, ...page }
}

async function draw(game: ReturnType<typeof useGame>) {
  await game.lottery()
  await flushPromises()
}

test('after a draw whose answer got lost, record and points are loaded again', async () => {
  const { game } = await open()
  await draw(game)
  expect(game.result).toBeUndefined()
  expect(shop.toasts.at(-1)).toContain('网络异常')
  expect([shop.count(INFO), shop.count(POINTS)]).toEqual([3, 2])

  shop.answers[DRAW] = () => ({ is_winning: '0' })
  await draw(game)
  expect(game.result).toEqual({ is_winning: 0 })
})

test('with a bad network the member reads where to look for the result, and not that the renewal failed, too', async () => {
  const { game } = await open()
  shop.answers[DRAW] = () => {
    delete shop.answers[INFO]
    throw new Error('offline')
  }
  await draw(game)
  expect(shop.toasts).toEqual([expect.stringContaining('中奖记录')])
})

test('an answer from before a draw doesn\'t undo the cost of the draw', async () => {
  let reveal!: (end: void) => void
  const { game, show } = await open(() => new Promise<void>(resolve => (reveal = resolve)))
  const [infos, purses] = [shop.hold(INFO), shop.hold(POINTS)]
  shop.answers[DRAW] = () => ({ is_winning: 0 })
  show()
  void game.lottery()
  await flushPromises()
  infos.forEach(answer => answer(info))
  purses[0]!({ point: 100 })
  await flushPromises()
  expect([game.points, game.record.data?.surplus_num]).toEqual([80, 2])
  reveal()
})

test('a draw that has become more expensive is made only after the member has seen the new price', async () => {
  shop.answers[DRAW] = () => ({ is_winning: 0 })
  const { game } = await open()
  shop.answers[INFO] = () => ({ ...info, points: 50 })
  await draw(game)
  expect([shop.toasts, shop.count(DRAW), game.record.data?.points]).toEqual([['所需积分已更新为50，请确认后再试'], 0, 50])
  await draw(game)
  expect(shop.count(DRAW)).toBe(1)
})

test('a member who has reached the required level since the login can play', async () => {
  shop.answers[INFO] = () => ({ ...info, level_id: '3', level_name: '黄金会员' })
  const { game } = await open()
  shop.answers[DRAW] = () => ({ is_winning: 0 })
  shop.answers['/api/member/info'] = () => ({ ...store.memberInfo, member_level: 2 })
  await draw(game)
  shop.answers['/api/member/info'] = () => ({ ...store.memberInfo, member_level: 3 })
  await draw(game)
  expect([shop.toasts, shop.count(DRAW)]).toEqual([['该活动只有黄金会员等级的会员可参与该活动'], 1])
})

test('a member with too few points is told at once; while they aren\'t known, the shop decides', async () => {
  shop.answers[POINTS] = () => ({ point: 10 })
  const { game, show } = await open()
  await draw(game)
  expect([shop.toasts, shop.count(DRAW)]).toEqual([['积分不足'], 0])

  shop.answers[INFO] = () => ({ ...info, points: 10 })
  await draw(game)
  await draw(game)
  expect(shop.count(DRAW)).toBe(1)

  shop.answers[POINTS] = () => refuse()
  shop.answers[DRAW] = () => refuse('今天先到这里')
  show()
  await flushPromises()
  await draw(game)
  expect([shop.toasts.at(-1), shop.count(DRAW)]).toEqual(['今天先到这里', 2])
})

test('a prize doesn\'t show in the points before it is revealed, and only one draw is made at a time', async () => {
  let reveal!: (end: void) => void
  const { game, show } = await open(() => new Promise<void>(resolve => (reveal = resolve)))
  shop.answers[DRAW] = (): GameDrawResult => ({ is_winning: 1, award_id: 5 })
  shop.answers[POINTS] = () => ({ point: 580 })
  void game.lottery()
  void game.lottery()
  await flushPromises()
  show()
  await flushPromises()
  expect([game.points, game.record.data?.surplus_num, game.result]).toEqual([80, 2, undefined])
  reveal()
  await flushPromises()
  expect([game.points, game.result?.award_id, shop.count(DRAW)]).toEqual([580, 5, 1])
})

test('a game that the shop begins late opens by itself, also when the shop answers slowly', async () => {
  vi.useFakeTimers()
  shop.answers[INFO] = () => ({ ...info, status: 0, start_time: 1, end_time: 2 })
  const { game } = await open()
  const answers = shop.hold(INFO)
  await vi.advanceTimersByTimeAsync(40_000)
  answers[0]!(info)
  await flushPromises()
  expect(game.record.data?.status).toBe(1)
  vi.useRealTimers()
})

test('a game that can\'t be loaded says so and leaves the page, unless it was loaded before', async () => {
  const { show, game } = await open()
  shop.answers[INFO] = () => refuse()
  show()
  await flushPromises()
  expect([shop.toasts, game.record.data?.surplus_num]).toEqual([[], 3])
  await open()
  expect(shop.toasts).toEqual(['未获取到活动信息！'])
})

test.each([[0, 1, true], ['', 1, true], [undefined!, 1, true], ['3,12', 12, true], ['3,12', 1, false], ['3,12', 2, false]])(
  'a game for the levels %j admits a member of level %i: %s', (levels, level, admitted) => expect(admits(levels, level)).toBe(admitted))
