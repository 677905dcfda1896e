import { beforeEach, expect, test, vi } from 'vitest'
import { setMemberInfo, setSiteState, setToken } from '@/store/state'
import type { Path } from '@/types/endpoints'
import { ask, onlyZero, tellWhy, type Reply } from './ask'
import { together } from './together'

vi.mock('./page/navigation', () => ({ redirectTo: vi.fn() }))

type Answer = { status?: number, body: unknown } | Error

let sent: { url: string, method: string }[]
let toasts: string[]

/** Sets the answers to the next requests, one after the other. The last one also answers all that follow. */
function answers(...given: Answer[]) {
  globalThis.shellScript!.request = (async (request: never) => {
    sent.push(request)
    const answer = given.length > 1 ? given.shift()! : given[0]!
    if (answer instanceof Error) throw answer
    return { statusCode: answer.status ?? 200, data: answer.body }
  }) as never
}
const accepted = { body: { code: 0, message: '操作成功', data: { list: [] } } }
const gateway = { body: '<h1>502</h1>' }

beforeEach(() => {
  sent = []
  toasts = []
  globalThis.shellScript = { showToast: (toast: { title: string }) => toasts.push(toast.title) }
  setMemberInfo(null)
  setToken('t')
  setSiteState(1)
})

test.each<[string, Answer, Partial<Reply>, told: boolean]>([
  ['an answer', accepted, { outcome: 'accepted', code: 0, data: { list: [] } }, true],
  ['an answer in another form', { body: { code: '0', message: null, data: { list: null } } }, { outcome: 'accepted', code: 0, data: { list: [] } }, true],
  ['a refusal', { body: { code: -1, message: '库存不足', data: { stock: 1 } } }, { outcome: 'refused', message: '库存不足', detail: { stock: 1 }, told: false }, false],
  ['a refusal with status 500', { status: 500, body: { code: -1, message: '' } }, { outcome: 'refused' }, false],
  ['an ended login', { body: { code: -10009, message: '请登录' } }, { outcome: 'refused', told: true }, false],
  ['a closed shop', { body: { code: -3, message: '打烊' } }, { outcome: 'refused', told: true }, true],
  ['a gateway in the shop\'s place', gateway, { outcome: 'lost', told: true }, true],
  ['a gateway with status 502', { status: 502, ...gateway }, { outcome: 'lost', told: true }, true],
  ['no answer', new Error('offline'), { outcome: 'lost', told: true }, true],
])('%s', async (_, answer, reply, told) => {
  answers(answer)
  const heard = await ask('/api/notice/page', {})
  expect(heard).toMatchObject(reply)
  const before = toasts.length
  expect(before > 0).toBe(reply.outcome === 'lost')
  if (reply.outcome !== 'accepted') tellWhy(heard)
  expect(toasts).toHaveLength(told ? before : before + 1)
})

test.each([
  ['twice', [new Error('lost'), accepted], 'accepted', 2],
  ['twice', [gateway], 'lost', 2],
  ['quiet', [new Error('lost'), accepted], 'lost', 1],
] as const)('a request that is sent "%s" shows nothing by itself', async (manner, given, outcome, requests) => {
  answers(...given)
  const reply = await ask('/api/notice/page', {}, manner)
  expect([reply.outcome, sent.length, toasts]).toEqual([outcome, requests, []])
  if (outcome === 'lost') tellWhy(reply)
  expect(toasts).toHaveLength(outcome === 'lost' ? 1 : 0)
})

test.each([{ data: [] }, { data: {} }, {}])('%j holds nothing', async given => {
  answers({ body: { code: 0, ...given } })
  expect((await ask('/api/notice/page', {})).data).toBeNull()
})

test('the endpoint decides between GET and POST', async () => {
  answers(accepted)
  await ask('/api/pay/type', 'quiet')
  await ask('/fenxiao/api/apply/status', {})
  await ask('/api/notice/page', { page: 1 })
  expect(sent.map(({ method }) => method)).toEqual(['GET', 'POST', 'POST'])
})

test('`onlyZero` accepts only the code 0', async () => {
  answers({ body: { code: 1, message: '请稍候', data: {} } })
  expect((await ask('/api/notice/page', {})).outcome).toBe('accepted')
  expect(await ask('/api/notice/page', {}).then(onlyZero)).toMatchObject({ outcome: 'refused', message: '请稍候' })
})

test('several answers count as one: refused if any is refused, else lost if any is lost', async () => {
  const parts = (...given: Answer[]) => {
    answers(...given)
    return together({ first: ask('/api/notice/page', {}), second: ask('/api/x' as Path as '/api/pay/type') })
  }
  expect(await parts(accepted, accepted)).toMatchObject({ outcome: 'accepted', data: { first: { list: [] }, second: { list: [] } } })
  expect(await parts(new Error('offline'), { body: { code: -1, message: '不行' } })).toMatchObject({ outcome: 'refused', message: '不行' })
  expect(await parts(accepted, new Error('offline'))).toMatchObject({ outcome: 'lost' })
})
