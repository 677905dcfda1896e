/** Finds the endpoint of each request and answers it. Areas add their endpoints here. */
import type { ApiResponse } from '@/types/api'
import type { Answer, Asked, Path } from '@/types/endpoints'
import { now } from './clock'
import { control } from './controls'
import { doDuties } from './duties'
import type { Form } from './form'
import { memberOf, renewal, type Account } from '../areas/member/members'
import { forgetAll, remember } from './memory'
import { refuse, Refusal } from './refusal'

type Reply<P extends Path> = Answer<P> extends null ? void | null : Answer<P>
type Handler<P extends Path, Asker> = (form: Form<Asked<P>>, asker: Asker) => Reply<P> | Promise<Reply<P>>

const endpoints = new Map<string, (form: Form, token: string) => unknown>()
const door = remember(() => ({ open: true }))

function serve(path: string, handler: (form: Form, token: string) => unknown) {
  const name = path.toLowerCase()
  if (endpoints.has(name)) throw new Error(`${path} is answered twice`)
  endpoints.set(name, handler)
}

/** Adds endpoints. The reply's `data` is what the handler returns; `refuse` refuses the request. */
export const shop = {
  /** Serves guests too. For a guest the handler's second argument is undefined. */
  forAnyone<P extends Path>(path: P, handler: Handler<P, Account | undefined>) {
    serve(path, (form, token) => handler(form, memberOf(token)))
  },
  forMember<P extends Path>(path: P, handler: Handler<P, Account>) {
    serve(path, (form, token) => {
      const member = memberOf(token) ?? refuse('请先登录', LOGIN_ENDED)
      if (member.status === 0) refuse('账号已被停用')
      return handler(form, member)
    })
  },
  forEscort<P extends Path>(path: P, handler: Handler<P, Account>) {
    shop.forMember(path, (form, member) => member.member_type === 1 ? handler(form, member) : refuse('仅陪玩师可用'))
  },
}

/** Endpoints that write their answer beside the reply's `code` instead of into `data`. */
const BESIDE = ['/api/store/lists', '/api/member/membereqrcode']

/** Endpoints that return their answer alone, without `code` and `message`. */
const BARE = ['/api/memberaccount/fromtype']

export const LOGIN_ENDED = -10009
const SHOP_CLOSED = -3

export interface Envelope {
  status: number
  envelope: ApiResponse
}

const envelope = (code: number, message: string, data: unknown = null): ApiResponse => ({ code, message, data, timestamp: now() })

export const refusal = (code: number, message: string, data: unknown = null): Envelope => ({ status: 200, envelope: envelope(code, message, data) })

export async function answer(path: string, read: () => Promise<Form>): Promise<Envelope> {
  const handler = endpoints.get(path.toLowerCase())
  if (!handler) return { status: 404, envelope: envelope(-1, `没有接口 ${path}`) }
  try {
    const form = await read()
    if (!form.comesRightly(path)) refuse('请求方式有误')
    if (!door.open) refuse('店铺已打烊', SHOP_CLOSED)
    doDuties()
    const token = form.text('token')
    const data = await handler(form, token)
    if (BARE.includes(path.toLowerCase())) return { status: 200, envelope: data as ApiResponse }
    const reply = { ...envelope(0, '操作成功'), ...BESIDE.includes(path.toLowerCase()) ? data as object : { data: data ?? null } }
    return { status: 200, envelope: { ...reply, ...renewal(token) } }
  } catch (fault) {
    if (fault instanceof Refusal) return refusal(fault.code, fault.message, fault.data)
    // It is no failure if the phone closes the connection during its request.
    if ((fault as NodeJS.ErrnoException).code !== 'ECONNRESET') console.error(`${path} failed:`, fault)
    return { status: 500, envelope: envelope(-1, '服务器开小差了，请稍后再试') }
  }
}

control('reset', 'Resets everything: members, logins, clock, faults. Uploaded pictures are deleted.', {}, forgetAll)
control('door', 'Closes the shop, so that every reply says so, or opens it again.', { door: ['closed', 'open'] }, given => {
  door.open = given.door === 'open'
})
