// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { interrupt, refuse, scriptShop } from '@/testing/scriptedShop'
import { ask } from '../ask'
import { goBack } from '../page/navigation'
import { useAddition, useKept } from './keptRecords'

vi.mock('../page/navigation', async original => ({ ...await original<typeof import('../page/navigation')>(), goBack: vi.fn() }))

const [ADD, FIND, EDIT] = ['/api/memberaddress/add', '/api/memberaddress/page', '/api/memberaddress/edit'] as const

test.each([
  ['offline', () => { throw new Error('offline') }],
  ['a web page', interrupt],
])('a record that the shop has added is changed by the next try, not added again: %s', async (_, lose) => {
  const shop = scriptShop()
  const kept: { id: number, name: string }[] = [{ id: 1, name: '妈妈' }]
  shop.answers[ADD] = ({ name }) => (kept.push({ id: 2, name: name! }), lose())
  shop.answers[FIND] = () => refuse('系统繁忙')
  shop.answers[EDIT] = ({ id, name }) => Object.assign(kept.find(one => one.id === Number(id))!, { name })
  const addOnce = useAddition<{ name: string }>(
    data => ask(ADD, data as never), () => ask(FIND, { page: 1 } as never), data => ask(EDIT, data as never),
  )
  const add = (name: string) => addOnce({ name }, ['name']).then(({ outcome }) => outcome)

  expect(await add('林小')).toBe('lost')
  // The list can't be loaded, so nobody knows whether the record is there, and nothing is added.
  expect(await add('林小满')).toBe('refused')
  shop.answers[FIND] = () => ({ list: kept })
  expect(await add('林小满')).toBe('accepted')
  expect(kept).toEqual([{ id: 1, name: '妈妈' }, { id: 2, name: '林小满' }])
})

test('a record that never reached the shop is added again', async () => {
  const shop = scriptShop()
  shop.answers[FIND] = () => []
  const addOnce = useAddition<{ name: string }>(
    data => ask(ADD, data as never), () => ask(FIND, { page: 1 } as never), data => ask(EDIT, data as never),
  )
  await addOnce({ name: '林小满' }, ['name'])
  shop.answers[ADD] = () => 1
  expect(await addOnce({ name: '林小满' }, ['name'])).toMatchObject({ outcome: 'accepted', data: 1 })
})

test.each([
  ['knows it no more', () => null, '该地址已被删除'],
  ['refuses it', () => refuse('内容不存在'), '内容不存在'],
])('a member who edits a record that was deleted elsewhere comes back to the list: the shop %s', async (_, answer, words) => {
  vi.useFakeTimers()
  const shop = scriptShop()
  shop.answers['/api/memberaddress/info'] = answer
  const { used: known } = openPage(() => useKept('地址', () => ask('/api/memberaddress/info', { id: 3 }), '/pages_tool/member/address'))
  void known.load()
  await vi.advanceTimersByTimeAsync(2000)
  expect([shop.toasts, vi.mocked(goBack).mock.lastCall, known.failed]).toEqual([[words], ['/pages_tool/member/address'], false])
  vi.useRealTimers()
})
