import { expect, test } from 'vitest'
import { interrupt, refuse, scriptShop } from '@/testing/scriptedShop'
import { sendRequest } from '../request'
import { useAddition } from './keptRecords'

const [ADD, FIND] = ['/api/memberaddress/add', '/api/memberaddress/page'] as const

test('what the shop has taken is not added again, whatever became of its answer', async () => {
  const shop = scriptShop()
  const kept: { name: string }[] = []
  const lose: (() => never)[] = [() => { throw new Error('offline') }, interrupt]
  shop.answers[ADD] = ({ name }) => (kept.push({ name: name! }), lose.shift()?.() ?? 1)
  shop.answers[FIND] = () => refuse('系统繁忙')
  const addOnce = useAddition<{ name: string }>(
    data => sendRequest({ url: ADD, data: data as never, async: false }), () => sendRequest({ url: FIND, data: { page: 1 } as never, async: false }),
  )
  const add = (name: string) => addOnce({ name }, ['name']).then(({ code }) => code, () => 'no answer')

  expect(await add('林小满')).toBe('no answer')
  // While nobody knows whether it is there, nothing is added.
  expect(await add('林小满')).toBe(-1)
  shop.answers[FIND] = () => ({ list: kept })
  expect(await add('林小满')).toBe(0)
  expect(await add('沈知意')).toBeLessThan(0)
  expect(await add('沈知意')).toBe(0)
  expect(kept).toEqual([{ name: '林小满' }, { name: '沈知意' }])
})
