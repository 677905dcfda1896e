// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { getStorage } from '@/shell/phone/storage'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useBlindbox } from './useBlindbox'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const INFO = '/blindbox/api/goods/info'
const PAGE = '/blindbox/api/goods/boxPage'
const ORDER = '/blindbox/api/order/createOrder'
const DETAIL = '/blindbox/api/order/boxDetail'
const OWN = '/blindbox/api/blindbox/box'

let shop: ScriptedShop
let info: object
/** Pages of the cabinet, each with two boxes. */
let pages: number
let sold: number[]
const openPayment = vi.fn()

beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  shop = scriptShop()
  logIn(7)
  info = { blindbox_id: 3, blindbox_name: '零食', price: '39.00', new_price: '9.90', is_new: 1, is_balance: 1, member_info: { balance_total: '50.00' } }
  pages = 2
  sold = []
  shop.answers[INFO] = () => info
  shop.answers[PAGE] = ({ page }) =>
    ({ page_count: pages, list: [1, 2].map(place => Number(page) * 10 + place).map(id => ({ id, status: sold.includes(id) ? 1 : 0 })) })
  shop.answers[DETAIL] = ({ out_trade_no }) =>
    ({ blindbox_id: 3, blindbox_goods_id: Number(out_trade_no!.slice(1)), sku_id: 1511, sku_name: '马克杯', sku_image: '', price: '45.00' })
  shop.answers[ORDER] = ({ blindbox_goods_id }) => {
    sold.push(Number(blindbox_goods_id))
    return `S${blindbox_goods_id}`
  }
})

async function open(query: Record<string, string> = { blindbox_id: '3' }) {
  const opened = openPage(() => useBlindbox(openPayment), { route: 'pages_promotion/blindbox/index', query })
  await flushPromises()
  const blindbox = opened.used
  const pick = (place: number) => blindbox.cabinet.choose(blindbox.cabinet.boxes![place]!)
  async function confirm() {
    const serial = await blindbox.confirm({ lasts: () => true, isUnchanged: () => true })
    await flushPromises()
    return serial
  }
  return { ...opened, blindbox, cabinet: blindbox.cabinet, pick, confirm }
}
const idsIn = ({ boxes }: { boxes?: { id: number }[] }) => boxes?.map(({ id }) => id)

test.each([
  ['a box has its usual price', {}, false, 39_00],
  ['a newcomer\'s first box costs less', { is_new: 0 }, false, 9_90],
  ['a newcomer pays the usual price if there is none for newcomers', { is_new: 0, new_price: '0.00' }, false, 39_00],
  ['the balance pays a part', { member_info: { balance_total: '30.00' } }, true, 9_00],
  ['the balance pays for the whole box', {}, true, 0],
  ['the balance pays nothing if the activity doesn\'t take it', { is_balance: 0 }, true, 39_00],
])('%s', async (_, known, usesBalance, due) => {
  Object.assign(info, known)
  const { blindbox } = await open()
  blindbox.usesBalance = usesBalance
  expect(blindbox.due).toBe(due)
})

test('a box paid from the balance opens at once, and the next one uses no balance unless the member chooses it', async () => {
  const { blindbox, cabinet, pick, confirm } = await open()
  pick(0)
  blindbox.usesBalance = true
  expect(await confirm()).toBeUndefined()
  expect(shop.sent(ORDER)).toMatchObject([{ blindbox_id: '3', blindbox_goods_id: '11', is_balance: '1', price: '39' }])
  expect([blindbox.opening, blindbox.opened.data?.sku_name, blindbox.due]).toEqual([true, '马克杯', 39_00])
  expect([cabinet.chosen, idsIn(cabinet)]).toEqual([undefined, [21, 22]])

  blindbox.close()
  pick(1)
  expect(await confirm()).toBe('S22')
  expect(blindbox.opening).toBe(false)
})

test('an order whose answer got lost is sent again as it was, and no other box can be chosen before', async () => {
  const { blindbox, cabinet, pick, confirm } = await open()
  pick(0)
  blindbox.usesBalance = true
  const answer = shop.answers[ORDER]
  delete shop.answers[ORDER]
  await confirm()
  pick(1)
  // The shop has taken the money, although its answer got lost.
  Object.assign(info, { member_info: { balance_total: '11.00' } })
  sold.push(11)
  cabinet.turn()
  await cabinet.renew()
  expect(cabinet.chosen?.id).toBe(11)

  shop.answers[ORDER] = answer
  await blindbox.openBlind()
  await flushPromises()
  const [first, again] = shop.sent(ORDER)
  expect(again).toEqual(first)
  expect([openPayment.mock.calls.length, blindbox.opened.data?.blindbox_goods_id]).toEqual([0, 11])
})

test('minutes after a lost answer, a box that the member hasn\'t got is only ordered again once they confirm it', async () => {
  const { blindbox, pick, confirm } = await open()
  pick(0)
  blindbox.usesBalance = true
  delete shop.answers[ORDER]
  await confirm()
  shop.answers[OWN] = () => ({ page_count: 0, list: [] })
  const later = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 300_000)
  await blindbox.openBlind()
  later.mockRestore()
  expect([openPayment.mock.calls.length, shop.count(ORDER)]).toEqual([1, 1])
})

test('a box paid from the balance opens after a lost answer and a reload, until the member has seen its prize', async () => {
  const first = await open()
  first.pick(0)
  first.blindbox.usesBalance = true
  delete shop.answers[ORDER]
  await first.confirm()
  first.leave()

  shop.answers[OWN] = () => ({ list: [{ blindbox_goods_id: 11, out_trade_no: 'S11', is_dispatch: 0 }] })
  const second = await open()
  expect([second.blindbox.opening, second.blindbox.opened.data?.blindbox_goods_id]).toEqual([true, 11])
  second.blindbox.close()
  second.leave()

  const third = await open()
  expect([third.blindbox.opening, third.cabinet.chosen]).toEqual([false, undefined])
})

test.each([['', false], [', also after a lost answer', true]])('a member whose balance has become smaller is led to pay the rest for the box%s', async (_, lost) => {
  const { blindbox, cabinet, pick, confirm } = await open()
  pick(0)
  blindbox.usesBalance = true
  // The member has spent some of the balance elsewhere.
  info = { ...info, member_info: { balance_total: '30.00' } }
  shop.answers['/api/pay/info'] = ({ out_trade_no }) => ({ out_trade_no, pay_status: 0, pay_money: '9.00' })
  const answer = shop.answers[ORDER]
  if (lost) delete shop.answers[ORDER]
  await confirm()
  shop.answers[ORDER] = answer
  if (lost) await blindbox.openBlind()
  await vi.waitFor(() => expect(openPayment).toHaveBeenCalledOnce())
  expect([blindbox.opening, blindbox.due, cabinet.chosen?.id]).toEqual([false, 9_00, 11])
  expect(await confirm()).toBe('S11')
})

test.each([['from the balance', true], ['by phone', false]])('a member who was to pay %s and hasn\'t got the box may choose another one', async (_, usesBalance) => {
  const { blindbox, cabinet, pick, confirm, show } = await open()
  pick(0)
  blindbox.usesBalance = usesBalance
  delete shop.answers[ORDER]
  await confirm()
  shop.answers[OWN] = () => ({ list: [] })
  show()
  await flushPromises()
  pick(1)
  expect(cabinet.chosen?.id).toBe(12)
})

test('a box that was ordered but not paid keeps its price, and other boxes have theirs', async () => {
  Object.assign(info, { is_new: 0 })
  const { blindbox, pick, confirm } = await open()
  pick(0)
  expect(await confirm()).toBe('S11')
  Object.assign(info, { is_new: 1 })
  await blindbox.activity.load()
  expect(blindbox.due).toBe(9_90)
  pick(1)
  expect(blindbox.due).toBe(39_00)
})

test('after a refusal the page shows the present price and boxes', async () => {
  const { blindbox, cabinet, pick, confirm } = await open()
  pick(0)
  shop.answers[ORDER] = () => refuse('该盲盒已出售')
  Object.assign(info, { price: '45.00' })
  sold.push(11)
  await confirm()
  expect(shop.toasts).toEqual(['该盲盒已出售'])
  expect([cabinet.chosen, cabinet.boxes![0]!.status, blindbox.due]).toEqual([undefined, 1, 45_00])
})

test('after a payment the box opens, if need be at the second try, and its serial isn\'t shared', async () => {
  const detail = shop.answers[DETAIL]
  shop.answers[DETAIL] = () => refuse('还没有收到您的付款')
  const { blindbox, cabinet, page } = await open({ outTradeNo: 'S11' })
  expect([blindbox.opening, blindbox.fault, shop.count(INFO)]).toEqual([true, '还没有收到您的付款', 0])

  shop.answers[DETAIL] = detail
  await blindbox.open()
  await flushPromises()
  expect([blindbox.opened.data?.sku_name, blindbox.activity.data?.blindbox_name]).toEqual(['马克杯', '零食'])
  expect([idsIn(cabinet), shop.sent(PAGE).map(({ page }) => page)]).toEqual([[11, 12], ['1']])
  const [share] = [...page.listeners.share].map(tell => tell())
  expect(share).toMatchObject({ title: '零食', path: '/pages_promotion/blindbox/index?blindbox_id=3&source_member=7' })

  blindbox.receive()
  expect(getStorage('blindOrderCreateData')).toEqual({ sku_id: '1511', num: 1, blindbox_goods_id: 11, out_trade_no: 'S11' })
  expect([blindbox.opening, vi.mocked(redirectTo).mock.lastCall]).toEqual([false, ['/pages_promotion/blindbox/fill_address']])
  // The serial has left the address, so a reload doesn't show the prize again.
  expect(page.query).toEqual({ blindbox_id: '3' })
})

test('the cabinet turns in a circle, one page at a time however fast the member taps', async () => {
  pages = 3
  const { cabinet } = await open()
  cabinet.turn()
  cabinet.turn()
  await flushPromises()
  expect(idsIn(cabinet)).toEqual([21, 22])
  const seen: unknown[] = []
  for (let taps = 0; taps < 3; taps++) {
    cabinet.turn()
    await flushPromises()
    seen.push(idsIn(cabinet)![0])
  }
  expect([seen, shop.count(PAGE)]).toEqual([[31, 11, 21], 3])
})

test.each([[1, '没有更多盒子可换了哦~'], [0, '盲盒已售空，等待商家补货']])('a cabinet of %i pages doesn\'t turn, and the member is told why', async (count, words) => {
  pages = count
  const { cabinet } = await open()
  cabinet.turn()
  await flushPromises()
  expect([shop.toasts, shop.count(PAGE), idsIn(cabinet)]).toEqual([[words], 1, [11, 12]])
})

test('the choice stays after a tap on a sold box, and when another page arrives late', async () => {
  sold = [12]
  const { cabinet, pick } = await open()
  const waiting = shop.hold(PAGE)
  cabinet.turn()
  pick(0)
  pick(1)
  await flushPromises()
  waiting[0]!({ page_count: 2, list: [{ id: 21, status: 0 }] })
  await flushPromises()
  expect([shop.toasts, cabinet.chosen?.id, idsIn(cabinet)]).toEqual([['该盲盒已出售'], 11, [11, 12]])
  pick(0)
  expect(cabinet.chosen).toBeUndefined()
})
