/** A shop and its messaging socket that do what the test says. */
import { ShellFailure } from '@/shell/failure'
import { setMemberInfo, setToken } from '@/store/state'
import type { Path } from '@/types/endpoints'
import type { Member } from '@/types/member'

interface Events { open(): void, message(text: string): void, error(): void, close(): void }

interface ScriptedSocket extends Events {
  url: string
  sent: string[]
  closed: boolean
  /** Still open, but nobody answers any more. */
  silent?: boolean
  push(frame: object): void
}

type Fields = Record<string, string>

class OtherReply extends Error {
  constructor(readonly body: unknown) {
    super('not accepted')
  }
}

/** For use in `answers`: the shop refuses the request. */
export function refuse(message = '', code = -1, data: unknown = null): never {
  throw new OtherReply({ code, message, data })
}

/** For use in `answers`: a gateway's web page comes instead of the shop's reply. */
export function interrupt(): never {
  throw new OtherReply('<h1>502</h1>')
}

/** For use in `answers`: the shop's reply has no envelope. */
export function answerBare(body: object): never {
  throw new OtherReply(body)
}

/** Takes the place of the phone's services that reach the shop; tests script further ones in `globalThis.shellScript`. */
export function scriptShop() {
  const sockets: ScriptedSocket[] = []
  const asked: { path: string, fields: Fields }[] = []
  const toasts: string[] = []
  /** The `data` with which each path answers; a path without an answer can't be reached. */
  const answers: { [P in Path]?: (fields: Fields) => unknown } = {}

  globalThis.shellScript = {
    openSocket(url: string, events: Events) {
      const socket: ScriptedSocket = { url, sent: [], closed: false, ...events, push: frame => events.message(JSON.stringify(frame)) }
      sockets.push(socket)
      return {
        send(text: string) {
          socket.sent.push(text)
          if (text === 'ping' && !socket.silent) events.message('pong')
          return true
        },
        close: () => (socket.closed = true),
      }
    },
    async request({ url, data }: { url: string, data?: string }) {
      const { pathname, searchParams } = new URL(url)
      const fields = Object.fromEntries(data === undefined ? searchParams : new URLSearchParams(data))
      asked.push({ path: pathname, fields })
      const answer = answers[pathname as Path]
      if (!answer) throw new ShellFailure('request:fail offline')
      try {
        return { statusCode: 200, data: { code: 0, message: '', data: await answer(fields) } }
      } catch (reply) {
        if (!(reply instanceof OtherReply)) throw reply
        return { statusCode: 200, data: reply.body }
      }
    },
    vibrate: async () => {},
    speakFromNextTap() {},
    showToast: ({ title }: { title: string }) => toasts.push(title),
    inForeground: () => true,
    takesPayments: () => true,
    prepare() {},
    afterDrawing: async () => {},
  }

  /** Answers of a path that wait until the test gives them, in the order in which they were asked for. */
  function hold(path: Path) {
    const waiting: ((data: unknown) => void)[] = []
    answers[path] = () => new Promise(resolve => waiting.push(resolve))
    return waiting
  }

  const sent = (path: Path) => asked.filter(request => request.path === path).map(({ fields }) => fields)

  return { sockets, asked, answers, toasts, hold, sent, count: (path: Path) => sent(path).length }
}

export type ScriptedShop = ReturnType<typeof scriptShop>

export function logIn(member_id: number, known: Partial<Member> = {}) {
  setToken(`token of ${member_id}`)
  setMemberInfo({ member_id, status: 1, member_type: 1, ...known } as Member)
}

export const logOut = () => setMemberInfo(null)
