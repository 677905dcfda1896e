// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { Category } from '@/types/category'
import { usePublishOrder } from './usePublishOrder'

const PUBLISH = '/api/ordercreate/publish'
const games = [{ category_id: 72, category_name: '地铁' }, { category_id: 3, category_name: '峰境' }] as Category[]
const escort = { id: 9, name: '苏念', gender: '女', price: '76.00' } as const
const pay = vi.fn<(serial: string) => Promise<boolean>>()

let shop: ScriptedShop
/** Whom the shop names for a game. */
let named: { store_id: number, store_name: string, price: string }[]
beforeEach(() => {
  pay.mockReset().mockResolvedValue(true)
  shop = scriptShop()
  shop.answers['/api/goodscategory/tree'] = () => games
  shop.answers[PUBLISH] = () => `S${shop.count(PUBLISH)}`
  named = []
  const { request } = globalThis.shellScript!
  globalThis.shellScript!.request = async (options: never) => {
    const { url } = options as { url: string }
    return url.includes('/api/store/lists') ? { statusCode: 200, data: { code: 0, list: named } } : request!(options)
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

test('the chosen escort stays for another game only if he plays it too', async () => {
  const form = await open()
  form.choose(escort)
  expect(form.formData).toMatchObject({ store_id: 9, gender: '女', price: '76' })
  await form.selectedGame(games[1]!)
  expect(form.formData).toMatchObject({ store_id: '', pwName: '', gender: '不限' })
  form.choose(escort)
  named = [{ store_id: 9, store_name: '苏念', price: '60.00' }]
  await form.selectedGame(games[0]!)
  expect(form.formData).toMatchObject({ store_id: 9, price: '60' })
  form.formData.price = '55'
  await form.selectedGame(games[1]!)
  expect(form.formData).toMatchObject({ store_id: 9, price: '55' })
})
