/** The one way to the shop server: form-encoded requests, a reply envelope, and what every reply may say about the shop and the login. */
import { ShellFailure } from '@/shell/failure'
import { request } from '@/shell/phone/http'
import { loginNumber, refuseLogin, replaceToken, setSiteState, store } from '@/store/state'
import type { ApiResponse } from '@/types/api'
import type { Answer, Asked, NoFields, Path } from '@/types/endpoints'
import { config } from './config'
import { redirectTo } from './page/navigation'
import { hearServerTime } from './serverClock'
import { NO_REASON, showToast } from './toast'
import { isRecord } from './values/values'

type Fields = Record<string, unknown>

/** A body, even an empty one, makes the request a POST. */
type Body<P extends Path> = NoFields extends Asked<P> ? { data?: Asked<P> | null } : { data: Asked<P> }

interface RequestOptions<Data> {
  header?: Record<string, string>
  dataType?: string
  responseType?: 'text' | 'arraybuffer'
  /** For what the client asks by itself again and again: a failure is not shown. */
  quiet?: boolean
  /** The answer itself comes, without an envelope. */
  bare?: boolean
  success?: (reply: ApiResponse<Data>) => void
  fail?: (failure: unknown) => void
  /** Only after a reply with HTTP status 200 or 500. */
  complete?: (reply: ApiResponse<Data>) => void
}

export const FORM = { 'content-type': 'application/x-www-form-urlencoded;application/json' }
const TRANSPORT_TOAST = 10_000
const SHOP_CLOSED = -3
const LOGIN_ENDED = [-10009, -10010]
/** The member hears of it by itself. */
export const endedLogin = ({ code }: Pick<ApiResponse, 'code'>) => LOGIN_ENDED.includes(code)
/** The code of an answer that is no envelope. */
export const UNREADABLE = -500

/** With `async: false` it promises the reply envelope, whatever its `code`; otherwise the callbacks are told. */
export function sendRequest<P extends Path>(options: { url: P, async: false } & Body<P> & RequestOptions<Answer<P>>): Promise<ApiResponse<Answer<P>>>
export function sendRequest<P extends Path>(options: { url: P, async?: true } & Body<P> & RequestOptions<Answer<P>>): void
export function sendRequest<Data>(options: Request<Data> & { async?: boolean }): Promise<ApiResponse<Data>> | void {
  const { success, fail, complete } = options
  if (options.async === false) return send(options).then(({ reply, closedShop }) => closedShop ? Promise.reject(reply) : reply)
  send(options).then(({ reply, closedShop, completed }) => {
    try {
      if (!closedShop) success?.(reply)
    } finally {
      if (completed) complete?.(reply)
    }
  }, failure => {
    if (config.baseUrl) fail?.(failure)
  })
}

type Manner = Pick<RequestOptions<never>, 'quiet' | 'bare'>

/**
 * The common case: what the shop answers, or nothing when it refuses or can't be reached. Who has to know why asks with `sendRequest`.
 * `quiet` is for what the client asks by itself: when the answer gets lost, it asks once more.
 */
export async function ask<P extends Path>(
  url: P, ...[data, options]: NoFields extends Asked<P> ? [data?: Asked<P> | null, options?: Manner] : [data: Asked<P>, options?: Manner]
): Promise<Answer<P> | undefined> {
  const request = () => send<Answer<P>>({ url, data, ...options }).catch(() => undefined)
  let outcome = await request()
  // Nobody is told that it's missing, and so nobody would try again.
  if (options?.quiet && (!outcome || outcome.reply.code === UNREADABLE)) outcome = await request()
  return outcome && !outcome.closedShop && outcome.reply.code >= 0 ? outcome.reply.data : undefined
}

/** For what a page asks for by itself and says nothing about: nobody would try again, so it is asked for once more when it gets lost. */
export const askTwice = <Reply>(request: () => Promise<Reply>): Promise<Reply> => request().catch(request)

/** The shop's reply; nothing when it got lost, or a gateway answered in its place: nobody knows then what has become of the request. */
export async function replyTo<Data>(request: Promise<ApiResponse<Data>>): Promise<ApiResponse<Data> | undefined> {
  const reply = await request.catch(() => undefined)
  return reply?.code === UNREADABLE ? undefined : reply
}

interface Request<Data> extends RequestOptions<Data> {
  /** Path under the server's address. */
  url: string
  data?: object | null
}

interface Outcome<Data> {
  reply: ApiResponse<Data>
  closedShop: boolean
  completed: boolean
}

async function send<Data>(options: Request<Data>): Promise<Outcome<Data>> {
  if (!config.baseUrl) {
    showToast({ title: '未配置请求域名', duration: TRANSPORT_TOAST })
    throw new ShellFailure('request:fail no server address')
  }
  const login = loginNumber()
  const { token } = store
  const fields = formEncoded({ ...commonFields(), ...options.data })
  const post = options.data !== undefined && options.data !== null
  try {
    const { statusCode, data } = await request({
      url: config.baseUrl + options.url + (post ? '' : `${options.url.includes('?') ? '&' : '?'}${fields}`),
      method: post ? 'POST' : 'GET',
      data: post ? fields : undefined,
      header: options.header ?? FORM,
      dataType: options.dataType,
      responseType: options.responseType,
    })
    const completed = statusCode === 200 || statusCode === 500
    if (!completed && !options.quiet) reportTransportFailure()
    const reply = (options.dataType ?? 'json') === 'json' ? envelope<Data>(data, options.bare) : data as ApiResponse<Data>
    return { reply, completed, closedShop: heed(reply, login, token) }
  } catch (failure) {
    if (!options.quiet) reportTransportFailure()
    throw failure
  }
}

/** What a reply says about the shop and the login. True when it has just closed the shop. */
function heed(reply: ApiResponse, login: number, token: string): boolean {
  hearServerTime(reply.timestamp)
  if (reply.code === SHOP_CLOSED && store.siteState > 0) {
    setSiteState(SHOP_CLOSED)
    redirectTo('/pages_tool/storeclose/storeclose', {}, 'reLaunch')
    return true
  }
  // The reply to a request of an earlier login says nothing about the present one, nor does the refusal of a token renewed since.
  if (login !== loginNumber()) return false
  if (!endedLogin(reply)) {
    if (reply.refreshtoken) replaceToken(reply.refreshtoken)
  } else if (token === store.token) refuseLogin()
  return false
}

/** A page of HTML, or nothing at all, is an answer too: one that callers can show. */
export function envelope<Data>(body: unknown, bare = false): ApiResponse<Data> {
  if (bare && isRecord(body) && !('code' in body)) return { code: 0, message: '', data: body as Data }
  if (typeof body === 'object' && body !== null && 'code' in body) {
    const reply = body as ApiResponse<Data> & { msg?: string }
    // Some answers call their message so.
    if (!reply.message && reply.msg) reply.message = reply.msg
    return reply
  }
  return { code: UNREADABLE, message: NO_REASON, data: null as Data }
}

function reportTransportFailure(): void {
  showToast({ title: `${config.baseUrl}请求失败`, duration: TRANSPORT_TOAST })
}

function commonFields(): Fields {
  const store_id = store.globalStoreInfo?.store_id ?? store.defaultStoreInfo?.store_id
  return { app_type: 'app', app_type_name: 'APP', token: store.token, ...(store_id ? { store_id } : {}) }
}

export function formEncoded(fields: Fields): string {
  return Object.entries(fields)
    .filter(([, value]) => value !== undefined)
    .map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(formText(value))}`)
    .join('&')
}

export const formText = (value: unknown): string =>
  value === null ? '' : typeof value === 'object' ? JSON.stringify(value) : String(value)
