import { beforeEach, expect, test } from 'vitest'
import { replaceToken, setDefaultStoreInfo, setGlobalStoreInfo } from '@/store/state'
import { logIn, logOut, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { StoreInfo } from '@/types/store'
import { expectHomeLayout, fetchLayout, HOME_LAYOUT } from './layout'

const LAYOUT = '/api/diyview/info'
const storeWith = (store_id: number) => ({ store_id }) as StoreInfo

let shop: ScriptedShop
let time = 0

beforeEach(() => {
  time = 0
  logOut()
  setGlobalStoreInfo(null)
  setDefaultStoreInfo(null)
  shop = scriptShop()
  shop.answers[LAYOUT] = () => ({ value: `{"at":${time}}` })
  globalThis.shellScript!.now = () => time
})

const home = () => fetchLayout('0', HOME_LAYOUT, false).then(({ data }) => data!.value)

test('the layout that is asked for at the start serves the first home page, and no later one', async () => {
  expectHomeLayout()
  setDefaultStoreInfo(storeWith(1))
  replaceToken('renewed')
  time = 2000
  expect(await home()).toBe('{"at":0}')
  expect(await home()).toBe('{"at":2000}')
  expect(shop.count(LAYOUT)).toBe(2)
})

test.each([
  ['the start is long over', () => (time = 10_000)],
  ['somebody has logged in', () => logIn(7)],
  ['another store has been chosen', () => setGlobalStoreInfo(storeWith(2))],
])('%s: the home page asks for its layout itself', async (_, meanwhile) => {
  setGlobalStoreInfo(storeWith(1))
  expectHomeLayout()
  meanwhile()
  await home()
  expect(shop.count(LAYOUT)).toBe(2)
})

test.each([
  ['never arrives', undefined],
  ['is refused', () => refuse()],
])('an early layout that %s is asked for again', async (_, failing) => {
  const answer = shop.answers[LAYOUT]
  shop.answers[LAYOUT] = failing
  expectHomeLayout()
  await Promise.resolve()
  shop.answers[LAYOUT] = answer
  expect(await home()).toBe('{"at":0}')
  expect(shop.count(LAYOUT)).toBe(2)
})

test('another page loads its own layout', async () => {
  expectHomeLayout()
  await fetchLayout('5', '', false)
  expect(shop.sent(LAYOUT).map(({ id, name }) => [id, name])).toEqual([['0', HOME_LAYOUT], ['5', '']])
})
