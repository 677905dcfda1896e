// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { leaveFor } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { logIn, logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useExchange } from './useExchange'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), leaveFor: vi.fn(), redirectTo: vi.fn() }))

const PREVIEW = '/lotteryzone/api/lottery/exchangePreview'
const ORDER = '/lotteryzone/api/lottery/createExchangeOrder'
const game = { game_name: ' 小满 ', game_sn: ' FJ-1', game_region: '华东一区 ', buyer_message: ' 晚上 ' }

let shop: ScriptedShop
beforeEach(() => {
  vi.useFakeTimers()
  vi.mocked(leaveFor).mockClear()
  shop = scriptShop()
  shop.answers[PREVIEW] = () => ({ award_name: '守护之戒', num: 1, record_ids: '3' })
  globalThis.shellScript!.showModal = async ({ title }: { title: string }) => ({ confirm: title === '确认兑换' })
  logIn(7)
})
afterEach(() => {
  logOut()
  vi.useRealTimers()
})

const settle = () => vi.advanceTimersByTimeAsync(0)
async function open(record_ids = ' 3,4 ') {
  const { used: exchange } = openPage(useExchange, { query: { record_ids } })
  await settle()
  return exchange
}

test('an accepted order, with or without data, opens the list of prizes once', async () => {
  shop.answers[ORDER] = () => null
  const exchange = await open()
  Object.assign(exchange.form, game)
  void exchange.submit()
  await vi.advanceTimersByTimeAsync(1400)
  void exchange.submit()
  await vi.advanceTimersByTimeAsync(2000)
  expect(shop.sent(ORDER)).toMatchObject([{ record_ids: '3', game_name: '小满', game_sn: 'FJ-1', game_region: '华东一区', buyer_message: ' 晚上 ' }])
  expect([vi.mocked(leaveFor).mock.calls, shop.toasts]).toEqual([[['/pages_tool/lottery/my_prize']], ['兑换订单已提交']])
})

test('a member whose order gets no answer can send it again unchanged', async () => {
  const exchange = await open()
  Object.assign(exchange.form, game)
  await exchange.submit()
  expect([exchange.submitting, exchange.form, shop.toasts]).toEqual([false, game, ['网络错误，请重试']])
  shop.answers[ORDER] = () => refuse('部分奖品已兑换，请返回后重试')
  await exchange.submit()
  expect([shop.toasts.at(-1), vi.mocked(leaveFor).mock.calls]).toEqual(['部分奖品已兑换，请返回后重试', []])
  const [first, second] = shop.sent(ORDER)
  expect(second).toEqual(first)
})

test.each([
  [{}, '请填写游戏名称'],
  [{ game_name: ' ' }, '请填写游戏名称'],
  [{ game_name: '小满' }, '请填写游戏编码'],
  [{ game_name: '小满', game_sn: 'FJ-1' }, '请填写游戏大区'],
])('a form with only %o isn\'t sent: %s', async (form, toast) => {
  const exchange = await open()
  Object.assign(exchange.form, form)
  await exchange.submit()
  expect([shop.toasts, shop.sent(ORDER)]).toEqual([[toast], []])
})

test('a page without prizes says why it has none', async () => {
  expect([(await open(' ')).obstacle, shop.asked]).toEqual(['缺少奖品记录参数', []])
  shop.answers[PREVIEW] = () => refuse('奖品已兑换')
  expect((await open()).obstacle).toBe('奖品已兑换')
  shop.answers[PREVIEW] = () => refuse('', -2)
  expect((await open()).obstacle).toBe('请先登录')
})
