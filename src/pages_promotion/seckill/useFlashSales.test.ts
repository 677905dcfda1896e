// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { hearServerTime } from '@/common/serverClock'
import { setAddonIsExist, setSiteState } from '@/store/state'
import { openPage } from '@/testing/openPage'
import { refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { AddonSwitches } from '@/types/site'
import { useFlashSales } from './useFlashSales'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const at = (time: string) => new Date(`2027-03-${time}`).getTime()
const hours = [[1, 0, 8], [2, 8, 10], [3, 22, 24]] as const
const goodsPath = '/seckill/api/seckillgoods/page'

let shop: ScriptedShop
beforeEach(() => {
  vi.useFakeTimers()
  shop = scriptShop()
  setAddonIsExist({ seckill: 1 } as AddonSwitches)
  shop.answers['/seckill/api/seckill/lists'] = () => {
    const hour = new Date().getHours()
    const slots = hours.map(([id, from, to]) => ({ id, seckill_start_time: from * 3600, seckill_end_time: to * 3600 }))
    return { list: [...slots.filter((_, place) => hours[place]![2] > hour).map(slot => ({ ...slot, type: 'today' })), ...slots.map(slot => ({ ...slot, type: 'tomorrow' }))] }
  }
  shop.answers[goodsPath] = ({ seckill_time_id }) => ({ list: [{ id: Number(seckill_time_id) * 100 }] })
})
afterEach(() => void vi.useRealTimers())

async function open(time: string) {
  vi.setSystemTime(at(time))
  hearServerTime(at(time) / 1000)
  const { used: sales, ...page } = openPage(useFlashSales)
  await flushPromises()
  await sales.zone.list.more()
  return { sales, page, shown: () => [sales.chosen?.id, sales.chosen?.state, sales.zone.list.items.map(({ id }) => id)] }
}

test('a slot that ends makes room for the next one and its goods', async () => {
  const { sales, shown } = await open('02T09:59:50')
  expect(shown()).toEqual([2, 'running', [200]])
  await vi.advanceTimersByTimeAsync(11_000)
  expect(shown()).toEqual([3, 'today', [300]])
  expect(sales.ahead.map(({ id }) => id)).toEqual([3, 1, 2, 3])
})

test('at midnight tomorrow\'s first slot begins, and there is another tomorrow', async () => {
  const { sales, shown } = await open('02T23:59:50')
  sales.ontabtap(sales.ahead[1]!)
  await flushPromises()
  expect(shown()).toEqual([1, 'tomorrow', [100]])
  const asked = shop.count(goodsPath)
  await vi.advanceTimersByTimeAsync(11_000)
  expect(shown()).toEqual([1, 'running', [100]])
  expect(sales.ahead.map(({ state }) => state)).toEqual(['running', 'today', 'today', 'tomorrow', 'tomorrow', 'tomorrow'])
  // The goods are renewed, since only now their stock counts.
  expect(shop.count(goodsPath)).toBe(asked + 1)
})

test('the shop\'s time counts at once, whatever the phone\'s clock says', async () => {
  const { shown } = await open('02T07:00:00')
  expect(shown()).toEqual([1, 'running', [100]])
  hearServerTime(at('02T08:00:01') / 1000)
  await flushPromises()
  expect(shown()).toEqual([2, 'running', [200]])
})

test('a member who comes back to the page sees the first slot; when only the network comes back, the chosen one stays', async () => {
  const { sales, page, shown } = await open('02T09:00:00')
  sales.ontabtap(sales.ahead[1]!)
  page.show()
  await flushPromises()
  expect(shown()).toEqual([3, 'today', [300]])
  page.hide()
  page.show()
  await flushPromises()
  expect(shown()).toEqual([2, 'running', [200]])
})

test('a shop that has closed meanwhile shows its closing page, and no goods above it', async () => {
  const { sales } = await open('02T09:00:00')
  setSiteState(1)
  shop.answers['/api/config/time'] = () => refuse('打烊', -3)
  await sales.toGoodsDetail(sales.zone.list.items[0]!)
  expect(vi.mocked(redirectTo).mock.calls.map(([route]) => route)).toEqual(['/pages_tool/storeclose/storeclose'])
})
