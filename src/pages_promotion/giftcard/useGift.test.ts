// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openLogin } from '@/common/login/session'
import { leaveFor } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { logIn, logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { GiftcardTransfer } from '@/types/giftcard'
import { useGift } from './useGift'

vi.mock('@/common/page/navigation', async load => ({ ...await load<object>(), leaveFor: vi.fn() }))
vi.mock('@/common/login/session', async load => ({ ...await load<object>(), openLogin: vi.fn() }))

const LOOK = '/giftcard/api/transfer/blessingdetail'
const TAKE = '/giftcard/api/transfer/transfer'
const letter: GiftcardTransfer = {
  card_name: '三件心意任选卡', card_cover: '', blessing: '生日快乐', member_nickname: '小满', member_headimg: '', is_self: 0, is_transfer: 0,
}
let shop: ScriptedShop
beforeEach(() => {
  vi.useFakeTimers()
  shop = scriptShop()
  shop.answers[LOOK] = () => letter
  logIn(7)
})
afterEach(() => void vi.useRealTimers())

async function open(query: Record<string, string> = { no: 'a1' }) {
  const { used: present } = openPage(useGift, { query })
  await vi.advanceTimersByTimeAsync(0)
  return present
}

test('two taps take the card once, by the number in the link or the scanned code', async () => {
  shop.answers[TAKE] = () => null
  const present = await open({ scene: 'no-a1&source_member-5' })
  void present.take()
  void present.take()
  await vi.advanceTimersByTimeAsync(0)
  expect(present.celebrated).toBe(true)
  expect(shop.sent(TAKE)).toMatchObject([{ no: 'a1' }])
})

test('a member who took the card and lost the answer is told at the next load that it is theirs', async () => {
  const present = await open()
  // The shop has given the card to the member, but neither this answer nor that of the next load arrives.
  delete shop.answers[LOOK]
  await present.take()
  expect(shop.toasts.at(-1)).toBe('网络异常，暂时无法确认结果')
  expect(present).toMatchObject({ celebrated: false, gift: { data: { is_transfer: 0 } } })
  shop.answers[LOOK] = () => ({ ...letter, is_transfer: 1 })
  shop.answers[TAKE] = () => null
  await present.gift.load()
  expect(present.celebrated).toBe(true)
})

test('a member who comes back to a card that they already have isn\'t congratulated again', async () => {
  shop.answers[LOOK] = () => ({ ...letter, is_transfer: 1 })
  shop.answers[TAKE] = () => null
  expect(await open()).toMatchObject({ own: true, celebrated: false })
})

test('a member who only looks at a card doesn\'t take it', async () => {
  shop.answers[LOOK] = () => ({ ...letter, is_self: '0', is_transfer: '0' })
  shop.answers[TAKE] = () => null
  await open()
  expect(shop.sent(TAKE)).toEqual([])
})

test('a member is told when somebody else has taken the card first', async () => {
  shop.answers[TAKE] = () => refuse('该礼品卡已被领取')
  const present = await open()
  shop.answers[LOOK] = () => ({ ...letter, is_transfer: 1 })
  await present.take()
  expect(present).toMatchObject({ celebrated: false, gift: { data: { is_transfer: 1 } } })
  expect(shop.toasts).toEqual(['该礼品卡已被领取'])
})

test('a guest logs in first, even if the card was already taken', async () => {
  logOut()
  shop.answers[LOOK] = () => ({ ...letter, is_transfer: 1 })
  const present = await open()
  await present.take()
  expect(openLogin).toHaveBeenCalled()
  expect(shop.sent(TAKE)).toEqual([])
})

test('an unknown card number shows the shop\'s reason and leads away', async () => {
  shop.answers[LOOK] = () => refuse('礼品卡不存在')
  await open()
  expect(shop.toasts).toEqual(['礼品卡不存在'])
  await vi.advanceTimersByTimeAsync(1500)
  expect(leaveFor).toHaveBeenCalledWith('/pages_promotion/giftcard/member')
})
