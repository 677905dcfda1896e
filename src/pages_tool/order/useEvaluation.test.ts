// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, expect, test, vi } from 'vitest'
import { leaveFor } from '@/common/page/navigation'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop } from '@/testing/scriptedShop'
import { useEvaluation } from './useEvaluation'

vi.mock(import('@/common/page/navigation'), async original => ({ ...await original(), leaveFor: vi.fn() }))
afterEach(() => {
  vi.useRealTimers()
  vi.mocked(leaveFor).mockClear()
})

const goods = { order_no: 'N1', order_goods_id: 301, goods_id: 3, sku_id: 31, sku_name: '耳机', price: '9.00', sku_image: '' }

test('a late answer doesn\'t undo what the buyer has written, and the evaluation is sent once', async () => {
  const shop = scriptShop()
  logIn(7)
  const replies: (() => void)[] = []
  shop.answers['/api/order/evluateinfo'] = () => new Promise(resolve => replies.push(() => resolve({ evaluate_status: 0, list: [goods] })))
  const { used: evaluation, show } = openPage(useEvaluation, { query: { order_id: '3' } })
  show()
  await flushPromises()
  replies[1]!()
  await flushPromises()
  evaluation.entries[0]!.content = '很好'
  // Older iPhones don't report that the member has cancelled the choice of a picture.
  globalThis.shellScript!.chooseImages = () => new Promise(() => {})
  void evaluation.addImg(evaluation.entries[0]!)
  replies[0]!()
  await flushPromises()

  // The shop saves the evaluation, but its answer gets lost. At first the shop can't be asked for the order either.
  shop.answers['/api/goodsevaluate/add'] = () => { throw new Error('offline') }
  void evaluation.save()
  void evaluation.save()
  await flushPromises()
  shop.answers['/api/order/detail'] = () => ({ is_evaluate: 1, evaluate_status: 1 })
  void evaluation.save()
  await flushPromises()
  expect([shop.sent('/api/goodsevaluate/add').length, shop.toasts]).toEqual([1, ['网络异常，暂时无法确认结果', '评价成功']])
  expect(JSON.parse(shop.sent('/api/goodsevaluate/add')[0]!.goods_evaluate!)).toMatchObject([{ content: '很好', scores: 5, explain_type: 1 }])
})

test.each([
  ['goes on to the orders after evaluating this one on another phone', '该订单已评价', { is_evaluate: 1, evaluate_status: 1 }, 1],
  ['keeps their text when the shop refuses it for another reason', '内容含有敏感词', { is_evaluate: 1, evaluate_status: 0 }, 0],
])('a buyer %s', async (_, reason, order, jumps) => {
  vi.useFakeTimers()
  const shop = scriptShop()
  logIn(7)
  shop.answers['/api/order/evluateinfo'] = () => ({ evaluate_status: 0, list: [goods] })
  shop.answers['/api/goodsevaluate/config'] = () => ({ evaluate_status: 1 })
  shop.answers['/api/goodsevaluate/add'] = () => refuse(reason)
  shop.answers['/api/order/detail'] = () => order
  const { used: evaluation, show } = openPage(useEvaluation, { query: { order_id: '3' } })
  show()
  await vi.advanceTimersByTimeAsync(0)
  evaluation.entries[0]!.content = '很好'
  void evaluation.save()
  await vi.advanceTimersByTimeAsync(1000)
  expect([shop.toasts, vi.mocked(leaveFor).mock.calls.length, evaluation.entries[0]!.content]).toEqual([[reason], jumps, '很好'])
})
