import { expect, test } from 'vitest'
import { categoriesIn, withAll } from './orderCategories'

const game = (category_id: number, num: unknown = 1) => ({ category_id, category_name: `第${category_id}款`, num })

test.each<[string, unknown, number[] | undefined]>([
  ['a list', { code: 0, data: [game(3), { category_id: 4 }, null, game(5)] }, [3, 5]],
  ['a record by id', { code: 0, data: { 8: game(8), 5: game(5), code: 0, message: game(1) } }, [5, 8]],
  ['a reply without an envelope', { 5: game(5), timestamp: 17 }, [5]],
  ['a refusal', { code: -1, message: '忙', data: [game(3)] }, undefined],
  ['a reply without data', { code: 0 }, []],
  ['a text', 'busy', undefined],
])('the hall finds the games in %s, if there are any', (_, reply, ids) => {
  expect(categoriesIn(reply)?.map(({ category_id }) => category_id)).toEqual(ids)
})

test('the entry for all games has the sum of the numbers that can be counted', () => {
  expect(withAll([game(3, '70'), game(5, 'many'), game(8, 31)] as never)[0]).toEqual({ category_id: '', category_name: '全部', num: 101 })
})
