// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { serverTime } from '@/common/serverClock'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { Category } from '@/types/category'
import { usePublishOrder } from './usePublishOrder'

const PUBLISH = '/api/ordercreate/publish'
const games = [{ category_id: 72, category_name: '地铁' }, { category_id: 3, category_name: '峰境' }] as Category[]
const escort = { id: 9, name: '苏念', gender: '女', price: '76.00' } as const
const pay = vi.fn<(serial: string) => Promise<boolean>>()

let shop: ScriptedShop
/** Whom the shop names for a game, by its id. */
let named: Record<string, { store_id: number, store_name: string, price: string }[]>
beforeEach(() => {
  pay.mockReset().mockResolvedValue(true)
  shop = scriptShop()
  shop.answers['/api/goodscategory/tree'] = () => games
  shop.answers[PUBLISH] = () => `S${shop.count(PUBLISH)}`
  named = {}
  const { request } = globalThis.shellScript!
  globalThis.shellScript!.request = async (options: never) => {
    const { url, data } = options as { url: string, data: string }
    if (!url.includes('/api/store/lists')) return request!(options)
    return { statusCode: 200, data: { code: 0, list: named[new URLSearchParams(data).get('category_id')!] ?? [] } }
  }
  logIn(7)
})

async function open() {
  const { used: form } = openPage(() => usePublishOrder(pay))
  await flushPromises()
  form.formData.price = '30'
  return form
}

test('two quick taps publish once; what could not be paid is paid by the next tap, and a changed wish is a new order', async () => {
  const form = await open()
  pay.mockResolvedValueOnce(false)
  await Promise.all([form.submitForm(), form.submitForm()])
  await form.submitForm()
  expect([shop.count(PUBLISH), pay.mock.calls.flat()]).toEqual([1, ['S1', 'S1']])
  form.formData.hours = '2'
  await form.submitForm()
  expect(pay).toHaveBeenLastCalledWith('S2')
  expect(shop.sent(PUBLISH)[1]).toMatchObject({ store_id: '', category_id: '72', hour: '2', price: '30', sex: '0' })
})

test.each([
  [{ hours: '', price: '' }, '请输入需求小时数'], [{ price: '' }, '请填写单价金额'],
  [{ hours: '0' }, '小时数需大于0，最多保留两位小数'], [{ price: '0.001' }, '单价金额需大于0，最多保留两位小数'], [{ price: '1e3' }, '单价金额需大于0，最多保留两位小数'],
])('%o is not sent: %s', async (typed, message) => {
  const form = await open()
  Object.assign(form.formData, typed)
  await form.submitForm()
  expect([shop.toasts, shop.count(PUBLISH)]).toEqual([[message], 0])
})

test('the shop\'s refusal is told, and nothing is ordered before the games are there', async () => {
  shop.answers[PUBLISH] = () => refuse('今日发布已达上限')
  const form = await open()
  await form.submitForm()
  expect([shop.toasts, pay.mock.calls]).toEqual([['今日发布已达上限'], []])
  delete shop.answers['/api/goodscategory/tree']
  const early = await open()
  await early.submitForm()
  expect(shop.toasts.at(-1)).toBe('请选择游戏品类')
})

test('an order whose answer was lost is looked for before another is made', async () => {
  const form = await open()
  const asked = serverTime()
  // The shop makes it, but nobody hears of it, nor whether there is one.
  delete shop.answers[PUBLISH]
  await form.submitForm()
  expect([shop.count(PUBLISH), pay.mock.calls, shop.toasts.length]).toEqual([1, [], 1])

  const made = { order_id: 4, create_time: asked + 1, category_name: '地铁', order_money: '30.00' }
  const others = [{ ...made, order_id: 1, create_time: asked - 60 }, { ...made, order_id: 2, order_money: '60.00' }, { ...made, order_id: 3, category_name: '峰境' }]
  shop.answers['/api/publish/lists'] = () => ({ list: [...others, made] })
  shop.answers['/api/order/pay'] = ({ order_ids }) => `S of ${order_ids}`
  await form.submitForm()
  expect([shop.count(PUBLISH), pay.mock.calls]).toEqual([1, [['S of 4']]])

  shop.answers['/api/publish/lists'] = () => ({ list: others })
  shop.answers[PUBLISH] = () => interrupt()
  form.formData.hours = '3'
  await form.submitForm()
  shop.answers[PUBLISH] = () => 'S5'
  await form.submitForm()
  expect([shop.count(PUBLISH), pay.mock.lastCall]).toEqual([3, ['S5']])
})

test('the chosen escort stays for another game only if he plays it too', async () => {
  const form = await open()
  form.choose(escort)
  expect(form.formData).toMatchObject({ store_id: 9, gender: '女', price: '76' })
  await form.selectedGame(games[1]!)
  expect(form.formData).toMatchObject({ store_id: '', pwName: '', gender: '不限' })
  expect(shop.toasts).toEqual(['苏念不接该游戏的订单'])
  form.choose(escort)
  named = { 72: [{ store_id: 9, store_name: '苏念', price: '60.00' }] }
  // On the way to the game that he plays too.
  const [other, chosen] = [form.selectedGame(games[1]!), form.selectedGame(games[0]!)]
  expect(form.checking).toBe(true)
  await form.submitForm()
  expect(shop.count(PUBLISH)).toBe(0)
  await Promise.all([other, chosen])
  expect(form.formData).toMatchObject({ store_id: 9, price: '60' })
  named[3] = named[72]!
  form.formData.price = '55'
  await form.selectedGame(games[1]!)
  expect(form.formData).toMatchObject({ store_id: 9, price: '55' })
})
