// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { refuse, scriptShop } from '@/testing/scriptedShop'
import { useRefundActions } from './refunds'

test.each([
  ['is still waiting', '', '撤销成功', 'cancelled'],
  ['has been decided on meanwhile', '该申请已处理，不能撤销', '该申请已处理，不能撤销', 'renew'],
  ['can\'t be asked about', undefined, '网络异常，暂时无法确认结果', 'renew'],
])('a member who calls off an application that %s hears how that has ended', async (_, refusal, words, follows) => {
  const shop = scriptShop()
  Object.assign(globalThis.shellScript!, { showModal: () => Promise.resolve({ confirm: true }) })
  if (refusal !== undefined) shop.answers['/api/orderrefund/cancel'] = () => refusal ? refuse(refusal) : null
  const ways = { cancelled: vi.fn(), renew: vi.fn(), deliver: vi.fn() }
  const { used: act } = openPage(() => useRefundActions(ways))
  await act('orderRefundCancel', 5)
  await flushPromises()
  expect([shop.toasts.at(-1), Object.entries(ways).filter(([, way]) => way.mock.calls.length).map(([name]) => name)]).toEqual([words, [follows]])
})
