// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { MemberGiftcard } from '@/types/giftcard'
import { useCardUse } from './useCardUse'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const [CARD, CREDIT] = ['/giftcard/api/membercard/detail', '/giftcard/api/carduse/balanceuse'] as const

let shop: ScriptedShop
let card: Partial<MemberGiftcard>
const credited = vi.fn()

beforeEach(() => {
  vi.mocked(redirectTo).mockClear()
  credited.mockClear()
  card = { member_card_id: 7, card_right_type: 'balance', status: 'to_use' }
  shop = scriptShop()
  shop.answers[CARD] = () => ({ ...card })
  globalThis.shellScript!.showModal = async () => ({ confirm: true })
  logIn(7)
})

async function open() {
  const { used: own } = openPage(() => useCardUse(credited), { query: { member_card_id: '7' } })
  await flushPromises()
  return own
}

test('a stored-value card is credited once, however often the member taps', async () => {
  const own = await open()
  const waiting = shop.hold(CREDIT)
  const first = own.use()
  await vi.waitFor(() => expect(waiting).toHaveLength(1))
  await own.use()
  card.status = 'used'
  waiting[0]!(null)
  await first
  expect([shop.count(CREDIT), credited.mock.calls.length, own.record.data?.status]).toEqual([1, 1, 'used'])
})

test.each([
  ['a card that was credited although the answer got lost counts as used', interrupt, 'used', 1, []],
  ['a card that wasn\'t credited after a lost answer can be used again', interrupt, 'to_use', 0, ['网络异常，请稍后再试']],
  ['the member is told why the shop refuses a card', () => refuse('该礼品卡已被领取'), 'to_use', 0, ['该礼品卡已被领取']],
] as const)('%s', async (_, answer, status, times, toasts) => {
  const own = await open()
  shop.answers[CREDIT] = () => {
    card.status = status
    return answer()
  }
  await own.use()
  expect(credited).toHaveBeenCalledTimes(times)
  expect(shop.toasts).toEqual(toasts)
})

test.each([
  ['fixed goods go straight to their checkout', { card_right_goods_type: 'item' }, ['/pages_promotion/giftcard/card_use']],
  ['goods that the member may choose are picked first', { card_right_goods_type: 'all' }, ['/pages_promotion/giftcard/use_select', { member_card_id: 7 }]],
] as const)('%s', async (_, kind, way) => {
  Object.assign(card, { card_right_type: 'goods', ...kind })
  const own = await open()
  void own.use()
  await vi.waitFor(() => expect(redirectTo).toHaveBeenCalledWith(...way))
})

test.each([
  ['goods', '/pages_tool/order/detail', { order_id: 5 }],
  ['balance', '/pages_tool/member/balance_detail'],
] as const)('a used card for %s leads to the order or the money that it became', async (card_right_type, ...way) => {
  Object.assign(card, { card_right_type, status: 'used', use_order_id: 5 })
  const own = await open()
  void own.follow()
  await vi.waitFor(() => expect(redirectTo).toHaveBeenCalledWith(...way))
})
