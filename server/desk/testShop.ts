/** A shop for the tests of one file, and the words to talk to it. */
import type { ApiResponse } from '@/types/api'
import type { Captcha } from '@/types/login'
import { openShop, type Premises } from './openShop'

type Fields = Record<string, string | number>

const encoded = (fields: Fields) => new URLSearchParams(Object.entries(fields).map(([name, value]) => [name, String(value)]))

export async function openTestShop(premises: Partial<Premises> = {}) {
  const { address, close } = await openShop({ port: 0, ...premises })

  async function post<T = unknown>(path: string, fields: Fields = {}) {
    const response = await fetch(address + path, { method: 'POST', body: encoded(fields) })
    return await response.json() as ApiResponse<T>
  }

  /** Uses a control, or reads a glance when there are no fields. */
  async function dev<T = unknown>(name: string, fields?: Fields) {
    const response = await fetch(`${address}/dev/${name}`, fields && { method: 'POST', body: encoded(fields) })
    return await response.json() as T
  }

  const logIn = async (account: string) => (await dev<{ token: string }>('member/login', { account })).token

  /** The fields of a form whose sender has read the picture. */
  async function captcha() {
    const { data } = await post<Captcha>('/api/captcha/captcha', { captcha_id: '' })
    return { captcha_id: data.id, captcha_code: (await dev<{ code: string }>('captcha')).code }
  }

  return { address, close, post, dev, logIn, captcha }
}
