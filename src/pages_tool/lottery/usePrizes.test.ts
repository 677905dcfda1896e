// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { store } from '@/store/state'
import { openPage } from '@/testing/openPage'
import { logIn, logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { LotteryPrizeRecord } from '@/types/lottery'
import { groupsOf, usePrizes } from './usePrizes'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const PATH = '/lotteryzone/api/lottery/myPrize'
const prize = (record_id: number, known: Partial<LotteryPrizeRecord> = {}) =>
  ({ record_id, award_id: 5, award_name: '守护之戒', exchange_status: 0, create_time: record_id, ...known }) as LotteryPrizeRecord

let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  globalThis.shellScript!.showModal = async () => ({ confirm: false })
  logIn(7)
})
afterEach(logOut)

async function open() {
  const page = openPage(usePrizes)
  void page.used.records.list.more()
  await flushPromises()
  return { ...page, prizes: page.used }
}

test('all pages of prizes load at once, and a prize that is won meanwhile makes no other prize count twice', async () => {
  let won = Array.from({ length: 230 }, (_, at) => prize(230 - at))
  shop.answers[PATH] = ({ page }) => {
    const list = won.slice((Number(page) - 1) * 100, Number(page) * 100)
    if (page === '1') won = [prize(231), ...won]
    return { list }
  }
  const { prizes, hide, show } = await open()
  expect(shop.sent(PATH).map(({ page, page_size, status }) => [page, page_size, status])).toEqual([['1', '100', undefined], ['2', '100', undefined], ['3', '100', undefined]])
  expect([prizes.groups.length, prizes.groups[0]!.count, prizes.records.list.ended]).toEqual([1, 230, true])
  hide()
  show()
  await flushPromises()
  expect(prizes.groups[0]!.count).toBe(231)
})

test('prizes of a kind are one group if their exchange is equally far, and are exchanged together', async () => {
  const groups = groupsOf([
    prize(3), prize(2, { exchange_status: 1 }), prize(9), prize(4, { award_id: 0, award_name: '5' }), prize(6, { award_id: 0, award_name: '5' }),
  ])
  expect(groups.map(({ record_ids, count, latest }) => [record_ids, count, latest])).toEqual([[[3, 9], 2, 9], [[2], 1, 2], [[4, 6], 2, 6]])
  const { prizes } = await open()
  prizes.exchange(groups[0]!)
  expect(redirectTo).toHaveBeenLastCalledWith('/pages_tool/lottery/exchange', { award_id: 5, record_ids: '3,9', count: 2 })
  prizes.exchange(groupsOf([prize(0)])[0]!)
  expect([vi.mocked(redirectTo).mock.calls.length, shop.toasts.at(-1)]).toEqual([1, '记录异常，请刷新后重试'])
})

test.each([-2, -10009])('after a login that has ended (%i), the page doesn\'t claim that there are no prizes', async code => {
  shop.answers[PATH] = () => refuse('请先登录', code)
  const { prizes } = await open()
  expect([prizes.records.list.empty, store.token, shop.toasts]).toEqual([false, '', []])
})
