import { expect, test } from 'vitest'
import { interrupt, refuse, scriptShop } from '@/testing/scriptedShop'
import { ask } from '../ask'
import { useAddition } from './keptRecords'

const [ADD, FIND] = ['/api/memberaddress/add', '/api/memberaddress/page'] as const

test('what the shop has taken is not added again, whatever became of its answer', async () => {
  const shop = scriptShop()
  const kept: { name: string }[] = []
  const lose: (() => never)[] = [() => { throw new Error('offline') }, interrupt]
  shop.answers[ADD] = ({ name }) => (kept.push({ name: name! }), lose.shift()?.() ?? 1)
  shop.answers[FIND] = () => refuse('系统繁忙')
  const addOnce = useAddition<{ name: string }>(
    data => ask(ADD, data as never), () => ask(FIND, { page: 1 } as never),
  )
  const add = (name: string) => addOnce({ name }, ['name']).then(({ outcome }) => outcome)

  expect(await add('林小满')).toBe('lost')
  // While nobody knows whether it is there, nothing is added.
  expect(await add('林小满')).toBe('refused')
  shop.answers[FIND] = () => ({ list: kept })
  expect(await add('林小满')).toBe('accepted')
  expect(await add('沈知意')).toBe('lost')
  expect(await add('沈知意')).toBe('accepted')
  expect(kept).toEqual([{ name: '林小满' }, { name: '沈知意' }])
})
