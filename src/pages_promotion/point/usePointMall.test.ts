// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { openLogin } from '@/common/login/session'
import { redirectTo } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { usePointMall } from './usePointMall'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))
vi.mock('@/common/login/session', async original => ({ ...await original<object>(), openLogin: vi.fn() }))

const [LIST, POINTS, GAME, PACKAGES] = [
  '/pointexchange/api/goods/page', '/api/memberaccount/info', '/api/game/newestgame', '/memberrecharge/api/memberrecharge/page',
] as const
const items = (from: number, count: number) => Array.from({ length: count }, (_, at) => ({ id: from + at }))

let shop: ScriptedShop
beforeEach(() => {
  vi.mocked(redirectTo).mockClear()
  shop = scriptShop()
  logIn(7)
  shop.answers[LIST] = ({ type, page }) => type === '1' ? { list: items(Number(page) * 10, 10), page_count: 2 } : { list: items(Number(type) * 100, 3), page_count: 1 }
  shop.answers[POINTS] = () => ({ point: '1280.00' })
  shop.answers[GAME] = () => null
  shop.answers[PACKAGES] = () => ({ list: [{ recharge_id: 1, point: 0 }, { recharge_id: 2, point: 50 }] })
})

async function open() {
  const { used: mall, ...page } = openPage(usePointMall, { route: 'pages_promotion/point/list' })
  await flushPromises()
  return { mall, ...page }
}

test('no page of goods is loaded beyond the last one', async () => {
  const { mall } = await open()
  for (let page = 1; page <= 4; page++) await mall.goods.more()
  expect([mall.goods.items.length, mall.goods.ended]).toEqual([20, true])
  expect(shop.asked.filter(({ path, fields }) => path === LIST && fields.type === '1').map(({ fields }) => fields.page)).toEqual(['1', '2'])
})

test('a failed renewal leaves the page as it was, and points that aren\'t a number are ignored', async () => {
  const { mall, show } = await open()
  shop.answers[POINTS] = () => ({ point: '--' })
  shop.answers[LIST] = () => refuse('系统繁忙')
  show()
  await flushPromises()
  expect([mall.point, mall.coupons.data?.list.length, mall.packets.data?.list.length]).toEqual([1280, 3, 3])
  expect(mall.offers?.map(({ recharge_id }) => recharge_id)).toEqual([2])
})

test('points that come late don\'t replace newer ones', async () => {
  const { mall, show } = await open()
  const waiting = shop.hold(POINTS)
  show()
  show()
  waiting[1]!({ point: 400 })
  await flushPromises()
  waiting[0]!({ point: 1280 })
  await flushPromises()
  expect(mall.point).toBe(400)
})

test.each([
  ['the lottery opens the newest game', () => ({ game_type: 'egg', game_id: 5 }), [['/pages_promotion/game/smash_eggs', { id: 5 }]], []],
  ['the lottery says so if the shop has no game', () => null, [], ['暂无相关活动']],
  ['the lottery opens no game while the shop can\'t be asked', interrupt, [], ['网络异常，请稍后再试']],
])('%s', async (_, answer, opened, told) => {
  shop.answers[GAME] = answer
  const { mall } = await open()
  await mall.luckdraw()
  expect([vi.mocked(redirectTo).mock.calls, shop.toasts]).toEqual([opened, told])
})

test('a guest has no points, and after the login goes on to the page they chose', async () => {
  logOut()
  const { mall } = await open()
  expect(mall.point).toBe(0)
  mall.redirect('/pages_promotion/point/order_list')
  expect(openLogin).toHaveBeenCalledWith('/pages_promotion/point/order_list')
  expect(redirectTo).not.toHaveBeenCalled()
})
