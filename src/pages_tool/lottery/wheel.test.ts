import { describe, expect, test } from 'vitest'
import type { LotteryAward, LotteryDraw } from '@/types/lottery'
import { angleOf, fieldOf, fieldsOf, isWin, tiersOf, turnedTo } from './wheel'

const award = (award_id: number, position?: number, award_name = `奖品${award_id}`): LotteryAward =>
  ({ award_id, award_name, award_image: '', award_type: 'goods', position })
const names = (fields: LotteryAward[]) => fields.map(({ award_name }) => award_name.replace('谢谢参与', '')).join()

test.each([
  ['eight awards in the order in which they come', { awards: [8, 7, 6, 5, 4, 3, 2, 1].map(id => award(id, id)) }, '奖品8,奖品7,奖品6,奖品5,奖品4,奖品3,奖品2,奖品1'],
  ['other awards by their place, counted from 1', { award_list: [award(1, 1), award(8, 8), award(9, 9)] }, '奖品1,,,,,,,奖品8'],
  ['other awards by their place, counted from 0 if one has that place', { awards: [award(1, 0), award(2, 7), award(3, 8)] }, '奖品1,,,,,,,奖品2'],
  ['other awards without those that are no prize', { award_list: [{ ...award(0, 0, '谢谢参与'), award_type: 'thanks' }, award(3, 3)] }, ',,奖品3,,,,,'],
  ['the later of two awards in one place', { award_list: [award(1, 2), award(2, 2)], awards: [award(5, 5)] }, ',奖品2,,,,,,'],
  ['no award', {}, ',,,,,,,'],
])('the wheel shows %s', (_, info, fields) => expect(names(fieldsOf(info))).toBe(fields))

test.each([
  ['1，5, 10', [1, 5, 10]], [['1', 5, 0, 'x', 5], [1, 5, 5]], ['0 abc', []], ['', [1]], [[], [1]], [undefined, [1]],
])('the numbers of draws %j are read as %j', (given, tiers) => expect(tiersOf(given)).toEqual(tiers))

test.each<[unknown, boolean]>([
  [1, true], ['1', true], [true, true], [0, false], ['0', false], ['', false], [false, false], [null, false], [undefined, false],
])('is_win %j is a win: %s', (is_win, win) => expect(isWin({ is_win } as LotteryDraw)).toBe(win))

describe('after a draw the wheel', () => {
  const fields = fieldsOf({ award_list: [award(12, 3, '守护之戒'), award(13, 5, '星愿礼包')] })
  test.each<[string, LotteryDraw, number]>([
    ['its prize', { award_id: 13, award_name: '守护之戒', position: 1 }, 4],
    ['the prize of its name', { award_id: 99, award_name: '守护之戒', position: 1 }, 2],
    ['the first field without a prize', { award_id: 0, award_name: '谢谢参与', position: 8 }, 0],
    ['its place', { position: 8 }, 7],
    ['the first field, if nothing tells', { position: 9 }, 0],
  ])('stops at %s', (_, draw, field) => expect(fieldOf(draw, fields)).toBe(field))
})

test('the wheel turns on three times and brings the field below the pointer', () => {
  expect([0, 1, 7].map(field => turnedTo(field, 0) - 1080)).toEqual([22.5, 337.5, 67.5])
  for (let from = 0, field = 0; field < 8; field++) {
    const to = turnedTo(field, from)
    expect((to + angleOf(field)) % 360).toBe(0)
    expect(to - from).toBeGreaterThanOrEqual(1080)
    expect(to - from).toBeLessThan(1440)
    from = to
  }
})
