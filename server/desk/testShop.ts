/** Opens a shop for the tests of one file, with functions to talk to it. Each test begins with a fresh shop. */
import { afterAll, beforeEach } from 'vitest'
import type { ApiResponse } from '@/types/api'
import type { PaymentData } from '@/types/checkout'
import type { Captcha } from '@/types/login'
import type { OrderData } from '@/types/order'
import type { PayInfo } from '@/types/payment'
import { methodFor } from './form'
import { openShop, type Premises } from './openShop'

type Fields = Record<string, string | number | undefined>

const encoded = (fields: Fields) =>
  new URLSearchParams(Object.entries(fields).flatMap(([name, value]) => value === undefined ? [] : [[name, String(value)]]))

export async function openTestShop(premises: Partial<Premises> = {}) {
  const { address, close } = await openShop({ port: 0, ...premises })
  afterAll(close)

  async function post<T = unknown>(path: string, fields: Fields = {}) {
    const body = encoded(fields)
    const response = await (methodFor(path, body.keys()) === 'POST' ? fetch(address + path, { method: 'POST', body }) : fetch(`${address}${path}?${body}`))
    return await response.json() as ApiResponse<T>
  }

  /** Uses a control, or reads a glance when there are no fields. */
  async function dev<T = unknown>(name: string, fields?: Fields) {
    const response = await fetch(`${address}/dev/${name}`, fields && { method: 'POST', body: encoded(fields) })
    return await response.json() as T
  }

  const logIn = async (account: string) => (await dev<{ token: string }>('member/login', { account })).token

  beforeEach(() => dev('reset', {}))

  /** The captcha fields of a form, correctly filled in. */
  async function captcha() {
    const { data } = await post<Captcha>('/api/captcha/captcha', { captcha_id: '' })
    return { captcha_id: data.id, captcha_code: (await dev<{ code: string }>('captcha')).code }
  }

  /** Pays the bill of a serial on the payment platform. */
  async function pay(token: string, out_trade_no: string) {
    const { data } = await post<{ data: { package: string } }>('/api/pay/pay', { token, out_trade_no, pay_type: 'wechatpay' })
    await dev('platform/pay', { package: data.data.package })
  }

  /**
   * Orders through a checkout, to be fetched from a store. A refusal returns its message instead of the order.
   * `place` is the activity, such as "pintuan", or "" for an ordinary order.
   */
  async function order(token: string, place: string, fields: Fields) {
    const asked = { token, num: 1, is_point: 0, delivery: JSON.stringify({ delivery_type: 'store', store_id: 1 }), ...fields }
    const till = `${place && `/${place}`}/api/ordercreate`
    const load = await post<PaymentData>(`${till}/payment`, asked)
    if (load.code) return load.message
    const { code, data: out_trade_no, message } = await post<string>(`${till}/create`, { ...asked, order_key: load.data.order_key })
    if (code) return message
    const bill = (await post<PayInfo>('/api/pay/info', { out_trade_no })).data
    const record = async () => (await post<OrderData>('/api/order/detail', { token, order_id: bill.order_id })).data
    return { ...bill, record, pay: () => dev('order/pay', { order_id: bill.order_id }) }
  }

  return { address, close, post, dev, logIn, captcha, pay, order }
}
