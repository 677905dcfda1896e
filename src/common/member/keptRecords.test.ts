import { expect, test } from 'vitest'
import { interrupt, refuse, scriptShop } from '@/testing/scriptedShop'
import { ask } from '../ask'
import { useAddition } from './keptRecords'

const [ADD, FIND, EDIT] = ['/api/memberaddress/add', '/api/memberaddress/page', '/api/memberaddress/edit'] as const

test.each([
  ['offline', () => { throw new Error('offline') }],
  ['a web page', interrupt],
])('what the shop has taken is not added again but corrected, whatever became of its answer: %s', async (_, lose) => {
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
  // While nobody knows whether it is there, nothing is added.
  expect(await add('林小满')).toBe('refused')
  shop.answers[FIND] = () => ({ list: kept })
  expect(await add('林小满')).toBe('accepted')
  expect(kept).toEqual([{ id: 1, name: '妈妈' }, { id: 2, name: '林小满' }])
})
