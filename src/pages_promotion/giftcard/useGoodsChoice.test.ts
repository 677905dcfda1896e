// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { leaveForAddress, redirectTo } from '@/common/page/navigation'
import { getStorage, removeStorage, setStorage } from '@/shell/phone/storage'
import { openPage } from '@/testing/openPage'
import { logIn, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { MemberGiftcard } from '@/types/giftcard'
import { useGoodsChoice } from './useGoodsChoice'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn(), leaveForAddress: vi.fn() }))

const goods = [11, 12, 13].map(sku_id => ({ id: sku_id, sku_id, sku_name: '', sku_image: '', total_num: 0 }))
const [mug, lamp] = goods as [typeof goods[0], typeof goods[0]]
let shop: ScriptedShop

beforeEach(() => {
  vi.mocked(redirectTo).mockClear()
  removeStorage('giftcarduse')
  shop = scriptShop()
  shop.answers['/giftcard/api/membercard/detail'] = (): Partial<MemberGiftcard> =>
    ({ card_right_type: 'goods', card_right_goods_type: 'all', card_right_goods_count: 3, card_goods_list: goods, status: 'to_use' })
  logIn(7)
})

async function open(member_card_id = '5') {
  const opened = openPage(useGoodsChoice, { query: { member_card_id } })
  await flushPromises()
  return { ...opened, choice: opened.used }
}

test('the member orders exactly as many pieces as the card allows', async () => {
  const { choice } = await open()
  choice.confirm()
  choice.add(mug, 1)
  choice.add(mug, 1)
  choice.confirm()
  expect([shop.toasts, choice.left]).toEqual([['请选择商品', '请选择3件商品'], 1])
  choice.add(lamp, 1)
  expect(choice.left).toBe(0)
  choice.confirm()
  await vi.waitFor(() => expect(redirectTo).toHaveBeenCalledWith('/pages_promotion/giftcard/card_use'))
  expect(getStorage('giftcarduse')).toEqual({ member_card_id: 5, goods_sku_list: '[{"sku_id":11,"num":2},{"sku_id":12,"num":1}]' })
})

test('the choice stays when the card is renewed and when the page opens again, but isn\'t used for another card', async () => {
  const { choice, show, leave } = await open()
  choice.add(mug, 1)
  show()
  await flushPromises()
  expect(choice.countOf(mug)).toBe(1)
  leave()
  expect((await open()).choice.countOf(mug)).toBe(1)
  expect((await open('6')).choice.countOf(mug)).toBe(0)
})

test('a member who comes back from the order is led to the card\'s page, since there is nothing left to choose', async () => {
  const { choice, show } = await open()
  choice.add(mug, 1)
  const { '/giftcard/api/membercard/detail': before } = shop.answers
  shop.answers['/giftcard/api/membercard/detail'] = asked => ({ ...before!(asked) as object, status: 'used' })
  show()
  await vi.waitFor(() => expect(leaveForAddress).toHaveBeenCalledWith('/pages_promotion/giftcard/card_info?member_card_id=5'))
})

test('a card for fixed goods hands over its number alone', async () => {
  shop.answers['/giftcard/api/membercard/detail'] = () =>
    ({ card_right_type: 'goods', card_right_goods_type: 'item', card_goods_list: [{ ...mug, total_num: 2 }], status: 'to_use' })
  setStorage('giftcarduse', { member_card_id: 5, goods_sku_list: '[]' })
  const { choice } = await open()
  choice.confirm()
  await vi.waitFor(() => expect(redirectTo).toHaveBeenCalled())
  expect(getStorage('giftcarduse')).toEqual({ member_card_id: 5 })
})
