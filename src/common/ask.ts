/** How the client asks the shop: one question, and one of three outcomes. */
import type { ApiResponse, NoFields } from '@/types/api'
import type { Answer, Asked, Endpoints, Path } from '@/types/endpoints'
import { isEndedLogin, noEnvelope, send } from './request'
import { NO_ANSWER, NO_REASON, showToast } from './toast'

export interface Accepted<Data> {
  outcome: 'accepted'
  /** 0, or more: see `onlyZero`. */
  code: number
  message: string
  data: Data
}

export interface Refused {
  outcome: 'refused'
  code: number
  message: string
  /** What the shop says beside its words. */
  detail: unknown
  /** The member hears of it by itself: his login has ended, or the shop has closed. */
  told: boolean
  data?: undefined
}

/** No answer, or a gateway's in the shop's place: nobody knows what has become of the request. */
export interface Lost {
  outcome: 'lost'
  /** The member knows. */
  told: boolean
  data?: undefined
}

export type Reply<Data = unknown> = Accepted<Data> | Refused | Lost

/**
 * The member is told when an answer gets lost, unless a manner is named. "quiet": whoever asks has words of his own for it.
 * "twice": nobody would miss the answer, so it is asked for once more. Ask so for nothing that the shop would do twice.
 */
export type Manner = 'quiet' | 'twice'

/** Some shops say null for an empty list: see `asList`. */
type Told<P extends Path> = Answer<P> extends unknown[] ? Answer<P> | null : Answer<P>

/** Fields make a request a POST, be there none in them: the endpoint's declaration decides whether they have to be given. */
type Question<P extends Path> = Endpoints[P] extends { asked: infer Fields }
  ? keyof Fields extends never
    ? [fields: NoFields, manner?: Manner | false]
    : NoFields extends Asked<P> ? [fields?: Asked<P>, manner?: Manner | false] : [fields: Asked<P>, manner?: Manner | false]
  : [manner?: Manner | false]

/** For whoever passes on a path that he doesn't know himself: `ask(url, ...about(url, fields))`. */
export const about = <P extends Path>(_: P, ...question: [fields: Asked<P>, manner?: Manner]) => question as unknown as Question<P>

export const lost: Lost = { outcome: 'lost', told: true }

export async function ask<P extends Path>(url: P, ...question: Question<P>): Promise<Reply<Told<P>>> {
  const manner = question.find(part => typeof part === 'string')
  const data = question.find(part => typeof part === 'object')

  async function once(): Promise<Reply<Told<P>>> {
    // Of a request without any answer the member has been told.
    const heard = await send<Told<P>>({ url, data, quiet: manner !== undefined }).catch(() => undefined)
    if (heard && heard.reply !== noEnvelope) return replyFrom(heard.reply, heard.closedShop || undefined)
    if (heard && !manner) showToast({ title: NO_REASON })
    return { ...lost, told: !manner }
  }

  const reply = await once()
  return reply.outcome === 'lost' && manner === 'twice' ? once() : reply
}

const refusal = ({ code, message, data }: ApiResponse, told = isEndedLogin(code)): Refused => ({ outcome: 'refused', code, message, detail: data, told })

export const replyFrom = <Data>(reply: ApiResponse<Data>, told?: boolean): Accepted<Data> | Refused =>
  reply.code >= 0 ? { outcome: 'accepted', code: reply.code, message: reply.message, data: reply.data } : refusal(reply, told)

/** For questions that take 0 alone for a yes: `ask(...).then(onlyZero)`. */
export const onlyZero = <Data>(reply: Reply<Data>): Reply<Data> => reply.outcome === 'accepted' && reply.code !== 0 ? refusal(reply) : reply

/** The same reply, with its data as `read` makes it: `ask(...).then(readAs(readGroup))`. */
export const readAs = <Data, Own>(read: (data: NonNullable<Data>) => Own) => (reply: Reply<Data>): Reply<Own> =>
  reply.outcome === 'accepted' && reply.data ? { ...reply, data: read(reply.data) } : reply as Reply<Own>

/** For a list that may be empty: `ask(...).then(asList)`. */
export const asList = <Row>(reply: Reply<Row[] | null>): Reply<Row[]> => reply.outcome === 'accepted' ? { ...reply, data: reply.data ?? [] } : reply

export const endedLogin = (reply: Reply) => reply.outcome === 'refused' && isEndedLogin(reply.code)

/**
 * Says why nothing has come of a question, unless the member hears of it by itself. That his login has ended he hears only on
 * pages that offer him another one: there the offer takes the place of these words.
 */
export function tellWhy(reply: Reply): void {
  if (reply.outcome !== 'accepted' && reply.told && !endedLogin(reply)) return
  showToast({ title: reply.outcome === 'lost' ? NO_ANSWER : reply.message })
}
