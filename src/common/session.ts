/** Who is logged in, and what begins and ends with a login. */
import { getStorage, removeStorage, setStorage } from '@/shell/storage'
import { emptyCart, setMemberInfo, setToken } from '@/store/state'
import type { Member } from '@/types/member'
import { sendRequest } from './request'

export type Identity = 'user' | 'merchant'

export const firstPages: Readonly<Record<Identity, string>> = {
  merchant: '/pages_proxyPlaying/orderGrabbing/orderGrabbing',
  user: '/pages_tool/index/index',
}

/** The stored identity; any other text counts as none. */
export function storedIdentity(): Identity | undefined {
  const identity = getStorage('registerIdentity')
  return identity === 'merchant' || identity === 'user' ? identity : undefined
}

export const storeIdentity = (identity: Identity) => setStorage('registerIdentity', identity)

/** Ends the login here: token, member, cart and identity. */
export function clearLoginState(): void {
  setToken('')
  setMemberInfo(null)
  emptyCart()
  for (const key of ['authInfo', 'token', 'registerIdentity']) removeStorage(key)
}

/** Fetches the member record and makes it the present one; nothing when the shop refuses it. */
export async function refreshMember(): Promise<Member | undefined> {
  const { code, data } = await sendRequest<Member>({ url: '/api/member/info', async: false })
  if (code < 0) return undefined
  setMemberInfo(data)
  return data
}
