import { beforeEach, expect, test, vi } from 'vitest'
import { getStorage, setStorage } from '@/shell/storage'
import { setMemberInfo, setSiteState, setToken, store } from '@/store/state'

vi.mock('@/common/config', () => ({ config: { baseUrl: 'https://shop.example', imgDomain: '', h5Domain: '', storagePrefix: 'h5_' } }))

const opened: string[] = []
const refused = new Set<string>()
const opens = (how: string) => async (url: string) => {
  opened.push(`${how} ${url}`)
  if (refused.has(how)) throw new Error('refused')
}
vi.mock('@/shell/stack', () => ({
  stack: [],
  topPage: () => ({ route: 'pages/init/init' }),
  replacePage: opens('redirect'),
  reLaunch: opens('relaunch'),
}))
const { useIdentityRouting } = await import('./useIdentityRouting')

const home = '/pages_tool/index/index'
const hall = '/pages_proxyPlaying/orderGrabbing/orderGrabbing'
const login = '/pages_tool/login/login'

/** What the shop answers after how many milliseconds; no answer is a lost connection. */
let answers: Record<string, { after?: number, body: unknown } | undefined>
let shown: string[]

beforeEach(() => {
  vi.useFakeTimers()
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  setMemberInfo(null)
  setSiteState(1)
  opened.length = 0
  refused.clear()
  shown = []
  answers = { '/api/config/init': { body: { code: 0, data: {} } } }
  globalThis.shellScript = {
    request: (async ({ url }: { url: string }) => {
      const answer = answers[new URL(url).pathname]
      if (!answer) throw new Error('offline')
      await new Promise(resolve => setTimeout(resolve, answer.after ?? 0))
      return { statusCode: 200, data: answer.body }
    }) as never,
    showToast: ({ title }: { title: string }) => shown.push(title),
    showModal: ({ title }: { title: string }) => {
      shown.push(title)
      return new Promise(() => {})
    },
  }
  return () => vi.useRealTimers()
})

async function start(kept: { token?: string, registerIdentity?: string }) {
  setToken(kept.token ?? '')
  if (kept.registerIdentity) setStorage('registerIdentity', kept.registerIdentity)
  const routing = useIdentityRouting()
  routing.initByCache()
  routing.checkAgain()
  await vi.advanceTimersByTimeAsync(10_000)
}

const member = (member_type?: number) => ({ code: 0, data: { member_id: 7, status: 1, member_type } })

test.each([
  ['a guest', {}, undefined, [`relaunch ${home}`], ''],
  ['a user', { token: 't', registerIdentity: 'user' }, member(0), [`relaunch ${home}`], 'user'],
  ['an escort', { token: 't', registerIdentity: 'merchant' }, member(1), [`redirect ${hall}`], 'merchant'],
  ['a member of unknown identity', { token: 't' }, member(), [`redirect ${hall}`], 'merchant'],
  ['an escort who is one no more', { token: 't', registerIdentity: 'merchant' }, member(0), [`redirect ${hall}`, `redirect ${home}`], 'user'],
  ['a member whom the shop refuses', { token: 't' }, { code: -1 }, [`relaunch ${login}`], ''],
  ['a member whose login has ended', { token: 't', registerIdentity: 'user' }, { code: 401 }, [`relaunch ${home}`, `relaunch ${login}`], ''],
] as const)('%s begins where he belongs', async (_, kept, body, pages, identity) => {
  answers['/api/member/info'] = body && { body }
  await start(kept)
  expect(opened).toEqual(pages)
  expect(getStorage('registerIdentity')).toBe(identity)
})

test('a changed identity counts though the first page opens while it is being prepared for', async () => {
  answers['/api/config/init'] = { after: 500, body: { code: 0, data: {} } }
  answers['/api/member/info'] = { after: 200, body: member(0) }
  await start({ token: 't', registerIdentity: 'merchant' })
  expect(opened).toEqual([`redirect ${hall}`, `redirect ${home}`])
})

test.each([
  ['no answer', undefined],
  ['a web page', { body: '<html>' }],
])('%s says nothing about a login', async (_, answer) => {
  answers['/api/member/info'] = answer
  await start({ token: 't' })
  expect(store.token).toBe('t')
  expect(opened).toEqual([])
  expect(shown).toContain('网络错误，身份初始化失败')
})

test('a first page that does not open is tried again, but not for ever', async () => {
  refused.add('redirect').add('relaunch')
  answers['/api/member/info'] = { body: member(1) }
  await start({ token: 't', registerIdentity: 'merchant' })
  expect(opened).toEqual([...Array(3).fill(`redirect ${hall}`), ...Array(5).fill(`relaunch ${hall}`)])
  expect(shown.at(-1)).toBe('加载失败，请关闭后重新打开')
})

test('a closed shop opens no first page', async () => {
  setSiteState(-3)
  await start({})
  expect(opened).toEqual([])
})
