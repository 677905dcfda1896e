// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import turntable from './turntable.vue'

const DRAW = '/turntable/api/turntable/lottery'
const award = [11, 12, -1, 13, 14, 15, 16, 17].map(award_id => ({ award_id, award_name: `奖品${award_id}`, award_img: 'a.png' }))

let shop: ScriptedShop
beforeEach(() => {
  vi.useFakeTimers()
  shop = scriptShop()
  logIn(7)
  shop.answers['/turntable/api/turntable/info'] = () => ({ status: 1, surplus_num: 3, points: 0, level_id: 0, award, no_winning_desc: '下次再来' })
  shop.answers['/api/memberaccount/info'] = () => ({ point: 0 })
})
afterEach(() => vi.useRealTimers())

async function draw() {
  const { view } = placeOnPage(turntable, {}, { query: { id: '3' } })
  await flushPromises()
  await view.get('.game-wheel button').trigger('click')
  return {
    lit: () => view.findAll('.game-wheel li').findIndex(cell => cell.attributes('aria-current')),
    told: () => document.querySelector('[role="dialog"] h2')?.textContent,
  }
}

test.each([
  ['the light stops on the first cell', { is_winning: 1, award_id: 11 }, 5000, 0, '恭喜您抽中奖品11'],
  ['the light stops on the last cell', { is_winning: 1, award_id: '17' }, 9700, 7, '恭喜您抽中奖品17'],
  ['the light stops on the cell without a prize', { is_winning: 0 }, 6150, 2, '下次再来'],
  ['the light goes out if the prize isn\'t on the wheel', { is_winning: 1, award_id: 99, award_name: '神秘礼物' }, 5000, -1, '恭喜您抽中神秘礼物'],
])('%s, and only then the member is shown the result', async (_, result, milliseconds, cell, words) => {
  shop.answers[DRAW] = () => result
  const { lit, told } = await draw()
  await vi.advanceTimersByTimeAsync(milliseconds - 1)
  expect(told()).toBeUndefined()
  await vi.advanceTimersByTimeAsync(1)
  expect([lit(), told()]).toEqual([cell, words])
})

test('the light runs until the answer is there, and goes out at once if the answer gets lost', async () => {
  const answers = shop.hold(DRAW)
  const { lit, told } = await draw()
  await vi.advanceTimersByTimeAsync(30_000)
  expect(lit()).toBeGreaterThanOrEqual(0)
  answers[0]!(Promise.reject(new Error('lost')))
  await vi.advanceTimersByTimeAsync(1)
  expect([lit(), told()]).toEqual([-1, undefined])
})
