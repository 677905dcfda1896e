import { beforeEach, expect, test, vi } from 'vitest'
import { replaceToken, setDefaultStoreInfo, setGlobalStoreInfo, setMemberInfo, setSiteState, setToken, store } from '@/store/state'
import type { Path } from '@/types/endpoints'
import type { Member } from '@/types/member'
import type { StoreInfo } from '@/types/store'
import { redirectTo } from './page/navigation'
import { sendRequest } from './request'

vi.mock('./page/navigation', () => ({ redirectTo: vi.fn() }))

const member = { member_id: 7, status: 1 } as Member
let sent: { url: string, method: string, data?: string, header: Record<string, string> }[]
let toasts: string[]

function answers(data: unknown, statusCode = 200) {
  globalThis.shellScript!.request = (async (request: never) => {
    sent.push(request)
    return { statusCode, data }
  }) as never
}

/** The callbacks of a caller, in the order in which they ran. */
function heard(data?: Record<string, unknown>) {
  const calls: string[] = []
  return new Promise<string[]>(resolve => {
    sendRequest({
      url: '/api/x' as Path,
      data,
      success: () => calls.push('success'),
      fail: () => calls.push('fail'),
      complete: () => calls.push('complete'),
    })
    setTimeout(() => resolve(calls))
  })
}

beforeEach(() => {
  sent = []
  toasts = []
  globalThis.shellScript = { showToast: (toast: { title: string }) => toasts.push(toast.title) }
  setMemberInfo(null)
  setSiteState(1)
  setGlobalStoreInfo(null)
  setDefaultStoreInfo(null)
  vi.mocked(redirectTo).mockClear()
})

test('every request carries the client, the login and the chosen store; the caller\'s own fields replace these', async () => {
  answers({ code: 0 })
  setToken('t&1')
  setDefaultStoreInfo({ store_id: 1 } as StoreInfo)
  await heard()
  expect(sent[0]).toMatchObject({ method: 'GET', url: 'https://shop.example/api/x?app_type=app&app_type_name=APP&token=t%261&store_id=1' })

  setGlobalStoreInfo({ store_id: 2 } as StoreInfo)
  await heard({ app_type: 'h5', note: 'a b' })
  expect(sent[1]).toMatchObject({
    method: 'POST',
    url: 'https://shop.example/api/x',
    data: 'app_type=h5&app_type_name=APP&token=t%261&store_id=2&note=a%20b',
    header: { 'content-type': 'application/x-www-form-urlencoded;application/json' },
  })
})

test.each([
  ['an envelope', 200, { code: -1 }, ['success', 'complete'], 0],
  ['an envelope after a fault', 500, { code: -1 }, ['success', 'complete'], 0],
  ['another status', 502, { code: -1 }, ['success'], 1],
])('%s (%i) reaches the caller', async (_, status, body, calls, complaints) => {
  answers(body, status)
  expect(await heard()).toEqual(calls)
  expect(toasts).toHaveLength(complaints)
})

test.each([
  ['a page of HTML', '<html>', '服务器繁忙，请稍后再试'],
  ['an answer without a code', { data: {} }, '服务器繁忙，请稍后再试'],
  ['a refusal in other words', { code: -1, msg: '订单已被抢' }, '订单已被抢'],
])('%s is a refusal with a message', async (_, body, message) => {
  answers(body, 200)
  const reply = await sendRequest({ url: '/api/x' as Path, async: false })
  expect(reply.code).toBeLessThan(0)
  expect(reply.message).toBe(message)
})

test('no answer is a failure, and the service says so itself', async () => {
  globalThis.shellScript!.request = (async () => { throw new Error('offline') }) as never
  expect(await heard()).toEqual(['fail'])
  expect(toasts).toEqual(['https://shop.example请求失败'])
  await expect(sendRequest({ url: '/api/x' as Path, async: false })).rejects.toThrow('offline')
})

test('the first reply that closes the shop opens its page instead of answering', async () => {
  answers({ code: -3 })
  expect(await heard()).toEqual(['complete'])
  expect(redirectTo).toHaveBeenCalledWith('/pages_tool/storeclose/storeclose', {}, 'reLaunch')
  expect(await heard()).toEqual(['success', 'complete'])
  expect(redirectTo).toHaveBeenCalledTimes(1)
})

test('a reply renews the login or ends it', async () => {
  setToken('old')
  setMemberInfo(member)
  answers({ code: 0, refreshtoken: 'new' })
  await heard()
  expect(store.token).toBe('new')

  answers({ code: -10009, refreshtoken: 'newer' })
  expect(await heard()).toEqual(['success', 'complete'])
  expect(store.token).toBe('')
  expect(store.memberInfo).toBeNull()
})

test('a reply to an earlier login changes nothing of the present one', async () => {
  for (const late of [{ code: -10010 }, { code: 0, refreshtoken: 'of the other member' }]) {
    setToken('first member')
    answers(late)
    const reply = heard()
    setToken('second member')
    await reply
    expect(store.token).toBe('second member')
  }
})

test('the refusal of a token that has been renewed meanwhile ends nothing', async () => {
  setToken('old')
  answers({ code: -10010 })
  const late = heard()
  replaceToken('renewed')
  await late
  expect(store.token).toBe('renewed')
  await heard()
  expect(store.token).toBe('')
})

test('`complete` runs even if `success` has failed', async () => {
  answers({ code: 0 })
  const complete = vi.fn()
  const failure = new Promise(resolve => process.once('unhandledRejection', resolve))
  sendRequest({
    url: '/api/x' as Path,
    success: () => { throw new Error('no list') },
    complete,
  })
  expect(await failure).toMatchObject({ message: 'no list' })
  expect(complete).toHaveBeenCalledOnce()
})
