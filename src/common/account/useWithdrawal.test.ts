// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { MemberWithdraw } from '@/types/withdrawal'
import { ask, readAs } from '../ask'
import { askPage, rowsAs } from '../askPage'
import { leaveFor, redirectTo } from '../page/navigation'
import { useRecord } from '../useRecord'
import { useWithdrawal } from './useWithdrawal'

vi.mock('../page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn(), leaveFor: vi.fn() }))

const APPLY = '/api/memberwithdraw/apply'
const PAGE = '/api/memberwithdraw/page'
const INFO = '/api/memberwithdraw/info'
const RECORDS = '/pages_tool/member/withdrawal'

let shop: ScriptedShop
/** The shop's withdrawals, the newest first. */
let withdrawals: Pick<MemberWithdraw, 'id' | 'apply_money'>[]
/** The shop's terms, as the page reads them. */
let terms: object
/** Texts of the dialogs that the member sees, and whether the member confirms. */
let told: string[]
let agrees: boolean

const pay = ({ apply_money }: Record<string, string>) => {
  withdrawals = [{ id: withdrawals.length + 1, apply_money: apply_money! }, ...withdrawals]
  return withdrawals.length
}

beforeEach(() => {
  vi.clearAllMocks()
  localStorage.clear()
  shop = scriptShop()
  logIn(7)
  told = []
  agrees = false
  Object.assign(globalThis.shellScript!, {
    showModal: ({ content }: { content: string }) => {
      told.push(content)
      return Promise.resolve({ confirm: agrees })
    },
  })
  withdrawals = [{ id: 1, apply_money: '100.00' }]
  terms = { held: 500_00, least: 10_00, most: 500_00, rate: '0.6', account: { withdraw_type: 'bank', bank_account: '6222' } }
  shop.answers[INFO] = () => ({ config: {} })
  shop.answers[PAGE] = () => ({ list: withdrawals })
  shop.answers[APPLY] = pay
})

afterEach(() => void vi.useRealTimers())

async function open() {
  const opened = openPage(() => useWithdrawal(useRecord(() => ask(INFO).then(readAs(() => terms as never))), {
    route: '/pages_tool/member/apply_withdrawal', records: RECORDS,
    apply: application => ask(APPLY, application, 'quiet'),
    newest: async asked => rowsAs(await askPage(PAGE, asked), ({ id, apply_money }) => ({ id, money: apply_money })),
  }))
  await flushPromises()
  return {
    ...opened,
    async withdraw(amount: string) {
      opened.used.amount = amount
      void opened.used.withdraw()
      await flushPromises()
    },
  }
}

const isThere = expect.stringContaining('¥100.00提现已提交')
const isUnknown = expect.stringContaining('没有收到申请结果')
const mayComeTwice = expect.stringContaining('可能会重复提现')

test('a withdrawal whose answer got lost is found among the records; the same amount can then be withdrawn again', async () => {
  const { withdraw } = await open()
  shop.answers[APPLY] = fields => {
    pay(fields)
    throw new Error('offline')
  }
  agrees = true
  await withdraw('100')
  expect([told, vi.mocked(redirectTo).mock.calls]).toEqual([[isThere], [[RECORDS]]])
  await withdraw('100')
  expect([shop.count(APPLY), told]).toEqual([2, [isThere, isThere]])
})

test.each([
  ['has arrived since', true, 1, false, [isThere], 1],
  ['may still arrive', false, 1, false, [mayComeTwice], 1],
  ['may still arrive, which the member risks,', false, 1, true, [mayComeTwice], 2],
  ['has never arrived', false, 61, false, [], 2],
])('after a reload, a withdrawal that %s doesn\'t go out twice without the member knowing', async (_, arrives, seconds, risks, words, sent) => {
  vi.useFakeTimers({ toFake: ['Date'] })
  const first = await open()
  delete shop.answers[APPLY]
  await first.withdraw('100')
  expect(told.splice(0)).toEqual([isUnknown])
  first.leave()

  vi.setSystemTime(Date.now() + seconds * 1000)
  shop.answers[APPLY] = pay
  if (arrives) pay({ apply_money: '100.00' })
  agrees = risks
  const { withdraw, leave } = await open()
  await withdraw('100.00')
  expect([told, shop.count(APPLY)]).toEqual([words, sent])
  leave()
})

test('a member who comes back while a withdrawal is under way can\'t send a second one, and is led to the first', async () => {
  const [first, answers] = [await open(), shop.hold(APPLY)]
  await first.withdraw('100')
  first.leave()
  const second = await open()
  await second.withdraw('100')
  expect([answers.length, second.used.busy]).toEqual([1, true])

  answers[0]!(pay({ apply_money: '100' }))
  await flushPromises()
  expect(shop.count(INFO)).toBe(4)
  await second.withdraw('100')
  expect([told, answers.length]).toEqual([[isThere], 1])
})

test('after a refused withdrawal the page shows the shop\'s present terms, and the next withdrawal needs no confirmation', async () => {
  const { used: withdrawal, withdraw } = await open()
  shop.answers[APPLY] = () => refuse('余额不足')
  terms = { ...terms, held: 50_00, least: 20_00, most: 50_00 }
  await withdraw('100')
  expect([shop.toasts, withdrawal.held, withdrawal.amount]).toEqual([['余额不足'], 50_00, '100'])
  shop.answers[APPLY] = pay
  await withdraw('50')
  expect([shop.count(APPLY), told]).toEqual([2, []])
})

test('if the fee has risen, the member is told before anything is withdrawn', async () => {
  vi.useFakeTimers()
  const { withdraw } = await open()
  terms = { ...terms, rate: '6' }
  await withdraw('100')
  expect([shop.toasts, shop.count(APPLY)]).toEqual([['提现信息已更新，请确认后再试'], 0])
  await vi.advanceTimersByTimeAsync(500)
  await withdraw('100')
  expect(shop.count(APPLY)).toBe(1)
})

test('nothing is withdrawn while the member\'s earlier withdrawals can\'t be loaded; a successful withdrawal leads to the list', async () => {
  vi.useFakeTimers()
  const { withdraw, hide } = await open()
  delete shop.answers[PAGE]
  await withdraw('100')
  expect(shop.count(APPLY)).toBe(0)
  shop.answers[PAGE] = () => ({ list: [] })
  await withdraw('100')
  await vi.advanceTimersByTimeAsync(1500)
  expect([shop.count(APPLY), shop.toasts.at(-1), vi.mocked(leaveFor).mock.calls[0]?.[0]]).toEqual([1, '提现申请成功', RECORDS])
  hide()
})
