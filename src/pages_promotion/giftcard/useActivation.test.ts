// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useActivation } from './useActivation'

vi.mock('@/common/page/navigation', async load => ({ ...await load<object>(), redirectTo: vi.fn() }))

const ACTIVATE = '/giftcard/api/activate/activate'
let shop: ScriptedShop
beforeEach(() => {
  vi.useFakeTimers()
  shop = scriptShop()
  logIn(7)
})
afterEach(() => void vi.useRealTimers())

function open() {
  const { used: activation } = openPage(useActivation)
  Object.assign(activation, { cardNum: ' TVK1', card: '88' })
  return activation
}

test('two taps activate a card once, with its number as typed, and the card opens in place of this page', async () => {
  shop.answers[ACTIVATE] = () => 12
  const activation = open()
  void activation.exchange()
  void activation.exchange()
  await vi.advanceTimersByTimeAsync(1499)
  expect(redirectTo).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(redirectTo).toHaveBeenCalledWith('/pages_promotion/giftcard/card_info', { member_card_id: 12 }, 'redirectTo')
  expect(shop.asked).toMatchObject([{ path: ACTIVATE, fields: { card_no: ' TVK1', card_cdk: '88' } }])
  expect(shop.toasts).toEqual(['兑换成功'])
})

test.each([
  ['a wrong number or password', () => null, '卡号或密码错误，请重新输入'],
  ['a refusal', () => refuse('该卡已被激活'), '该卡已被激活'],
  ['a lost answer', undefined, expect.stringContaining('请求失败')],
])('after %s the typed numbers stay, and the member can try again', async (_, answer, words) => {
  shop.answers[ACTIVATE] = answer
  const activation = open()
  await activation.exchange()
  expect(shop.toasts).toEqual([words])
  expect(activation).toMatchObject({ cardNum: ' TVK1', card: '88', busy: false })
})
