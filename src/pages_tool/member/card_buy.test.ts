// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import LevelCards from '@/components/account/LevelCards.vue'
import { placeOnPage } from '@/testing/openPage'
import { logIn, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import CardPage from './card_buy.vue'

const [WEEKLY, YEARLY] = [12, 13]
const cards = [{ level_id: WEEKLY, charge_rule: '{"week":"4.90"}' }, { level_id: YEARLY, charge_rule: '{"month":"38.00","year":"328.00"}' }]

let shop: ScriptedShop
/** The shop's data about the member. A test changes them as another phone of the member would. */
let held: object
let usable_balance: string
const showModal = vi.fn(async (_: { content: string }) => ({ confirm: true }))
beforeEach(() => {
  showModal.mockClear()
  shop = scriptShop()
  Object.assign(globalThis.shellScript!, { showModal })
  held = { member_level: 1, member_level_type: 0 }
  usable_balance = '1000.00'
  Object.assign(shop.answers, {
    '/supermember/api/membercard/lists': () => cards,
    '/api/member/info': () => ({ member_id: 7, status: 1, ...held }),
    '/api/memberaccount/usablebalance': () => ({ usable_balance }),
  })
  logIn(7)
})

const tap = async (name: string) => {
  [...document.querySelectorAll('button')].findLast(({ textContent }) => textContent!.includes(name))!.click()
  await flushPromises()
}

async function chooseYear() {
  const page = placeOnPage(CardPage, { attachTo: document.body, global: { stubs: { LevelCards: true } } })
  await flushPromises()
  page.view.getComponent(LevelCards).vm.$emit('update:modelValue', 1)
  await flushPromises()
  await tap('年卡')
  return page
}

test('a member who pays for a yearly card still gets a yearly card when the page learns of another card', async () => {
  const { show } = await chooseYear()
  await tap('立即开通')
  held = { member_level: WEEKLY, member_level_type: 1 }
  show()
  await flushPromises()
  expect(document.querySelector('[role=dialog]')!.textContent).toContain('328.00')
  await tap('确认支付')
  expect(shop.sent('/supermember/api/ordercreate/create')).toMatchObject([{ level_id: '13', period_unit: 'year' }])
})

test('a member who has got another card since the page was opened is warned that it will be replaced', async () => {
  await chooseYear()
  held = { member_level: String(WEEKLY), member_level_type: '1' }
  showModal.mockResolvedValueOnce({ confirm: false })
  await tap('立即开通')
  expect(showModal.mock.lastCall![0].content).toContain('覆盖掉之前的卡')
  expect(document.querySelector('[role=dialog]')).toBeNull()
})

test('a member who has bought the card in another tab reads so before renewing it, also with the dialog open', async () => {
  await chooseYear()
  held = { member_level: YEARLY, member_level_type: 1, level_expire_time: 2_000_000_000 }
  await tap('立即开通')
  expect([shop.toasts, document.querySelector('[role=dialog]')]).toEqual([['该会员卡已开通，如需续费请再次确认'], null])
  await tap('立即续费')
  held = { ...held, level_expire_time: 2_100_000_000 }
  await tap('确认支付')
  expect([shop.toasts.length, shop.count('/supermember/api/ordercreate/create')]).toEqual([2, 0])
})

const CREATE = '/supermember/api/ordercreate/create'

test('a member who has spent the balance elsewhere since the dialog opened orders no card, and can recharge', async () => {
  await chooseYear()
  await tap('立即开通')
  usable_balance = '327.99'
  showModal.mockResolvedValueOnce({ confirm: false })
  await tap('确认支付')
  expect([showModal.mock.lastCall![0].content, shop.count(CREATE)]).toEqual(['余额不足，请先充值', 0])
})

test('a card that has become dearer is ordered only once the member has read its price', async () => {
  await chooseYear()
  await tap('立即开通')
  shop.answers['/supermember/api/membercard/lists'] = () => [cards[0], { ...cards[1], charge_rule: '{"month":"38.00","year":"428.00"}' }]
  await tap('确认支付')
  expect([shop.toasts, shop.count(CREATE)]).toEqual([['会员卡已更新，请确认后再试'], 0])
  await tap('立即开通 ¥428.00')
  await vi.waitFor(async () => {
    await tap('确认支付')
    expect(shop.sent(CREATE)).toMatchObject([{ level_id: '13', period_unit: 'year' }])
  })
})
