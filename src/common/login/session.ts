/** Who is logged in, and what begins and ends with a login. */
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import { getCartNumber } from '@/store/cart'
import { loginNumber, setMemberInfo, setToken, store } from '@/store/state'
import type { ApiResponse } from '@/types/api'
import type { LoginReply, PlatformAccount } from '@/types/login'
import type { Member } from '@/types/member'
import { redirectTo } from '../page/navigation'
import type { Route } from '../page/pageTable'
import { ask, sendRequest } from '../request'
import { showToast } from '../toast'

export type Identity = 'user' | 'merchant'

export const firstPages = {
  merchant: '/pages_proxyPlaying/orderGrabbing/orderGrabbing',
  user: '/pages_tool/index/index',
} as const satisfies Record<Identity, Route>

/** The stored identity; any other text counts as none. */
export function storedIdentity(): Identity | undefined {
  const identity = getStorage('registerIdentity')
  return identity === 'merchant' || identity === 'user' ? identity : undefined
}

export const storeIdentity = (identity: Identity) => setStorage('registerIdentity', identity)

/** Ends the login here; with the member go his token and cart. */
export function clearLoginState(): void {
  setMemberInfo(null)
  removeStorage('registerIdentity')
}

/** Opens the login page, or one of those that help with it; `back` is where the member was on his way to. */
export function openLogin(back = '', page: 'login' | 'register' | 'find' = 'login'): void {
  redirectTo(`/pages_tool/login/${page}`, { back: back ? encodeURIComponent(back) : undefined })
}

/**
 * What follows every login that the shop has accepted. Promises its member; when there is none, he is told why.
 * Services that go with a login watch the store, see memberServices.
 */
export async function beginLogin(token: string): Promise<Member | undefined> {
  setToken(token)
  const member = await getMemberInfo()
  if (!member) return void showToast({ title: '会员信息获取失败，请重试' })
  // The record of a disabled member has ended the login again.
  if (!store.memberInfo) return void showToast({ title: '该账号已被停用' })
  getCartNumber()
  return member
}

/** Fetches the member record and makes it the present one; undefined when it can't be had. */
export async function getMemberInfo(): Promise<Member | undefined> {
  const login = loginNumber()
  const member = await ask('/api/member/info')
  if (!member || login !== loginNumber()) return undefined
  setMemberInfo(member)
  return member
}

/** The member whose invitation brought this one here, as requests carry him. */
export const inviter = (): { source_member?: string } => {
  const source_member = getStorage<string>('source_member')
  return source_member ? { source_member } : {}
}

/** Logs in with an account of the phone's platform. "authLogin" may also register a new member; any other kind takes known ones only. */
export async function authLogin(info: PlatformAccount, kind = 'authLogin'): Promise<ApiResponse<LoginReply | string | null>> {
  setStorage('authInfo', info)
  const reply = await sendRequest({
    url: kind === 'authLogin' ? '/api/login/auth' : '/api/login/authonlylogin',
    data: { ...info, ...inviter() },
    async: false,
  })
  if (reply.code >= 0) await beginLogin(reply.data.token)
  return reply
}
