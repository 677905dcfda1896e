// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { store } from '@/store/state'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useCancelApplication } from './useCancelApplication'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const INFO = '/membercancel/api/membercancel/info'
let shop: ScriptedShop
beforeEach(() => {
  vi.clearAllMocks()
  shop = scriptShop()
  logIn(1, { member_type: 0 })
})

async function open(answer: () => unknown, page = 'cancelstatus') {
  shop.answers[INFO] = answer
  const opened = openPage(useCancelApplication, { route: `pages_tool/member/${page}` })
  await flushPromises()
  return opened
}

test.each([
  ['cancelstatus', { status: 0 }, undefined, true],
  ['cancelstatus', { status: -1 }, '/pages_tool/member/cancelrefuse', true],
  ['cancelstatus', { status: 1 }, '/pages_tool/index/index', false],
  ['cancelstatus', [], '/pages_tool/member/index', true],
  ['cancelstatus', '', '/pages_tool/member/index', true],
  ['cancelsuccess', { status: 0 }, '/pages_tool/member/cancelstatus', true],
  ['cancelsuccess', { status: '1' }, '/pages_tool/index/index', false],
  ['cancelrefuse', { status: -1, reason: '' }, undefined, true],
  ['cancelrefuse', { status: 0 }, '/pages_tool/member/cancelstatus', true],
])('the page %s with the application %o leads to %s', async (page, application, route, loggedIn) => {
  await open(() => application, page)
  expect([vi.mocked(redirectTo).mock.calls.map(([to]) => to), store.token !== '']).toEqual([route ? [route] : [], loggedIn])
})

test.each([['refuses', refuse], ['is out of reach', interrupt]])('a shop that %s ends no login', async (_, answer) => {
  const { used } = await open(() => answer())
  expect([used.failed, used.data, store.token !== '', vi.mocked(redirectTo).mock.calls.length]).toEqual([true, undefined, true, 0])
})

test('the page asks once each time it is shown, and then notices an approval', async () => {
  const { show, hide } = await open(() => ({ status: 0 }))
  shop.answers[INFO] = () => ({ status: 1 })
  hide()
  show()
  await flushPromises()
  expect([shop.count(INFO), shop.toasts[0], store.token]).toEqual([2, '您已成功注销账号', ''])
})
