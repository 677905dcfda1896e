/** For tests: a shop and its messaging socket that do what the test says. */
import { setMemberInfo, setToken } from '@/store/state'
import type { Member } from '@/types/member'

interface Events { open(): void, message(text: string): void, error(): void, close(): void }

export interface ScriptedSocket extends Events {
  url: string
  sent: string[]
  closed: boolean
  push(frame: object): void
}

type Fields = Record<string, string>

export function scriptShop() {
  const sockets: ScriptedSocket[] = []
  const asked: { path: string, fields: Fields }[] = []
  /** What each path answers as `data`; a path without an answer can't be reached. */
  const answers: Record<string, (fields: Fields) => unknown> = {}

  globalThis.shellScript = {
    openSocket(url: string, events: Events) {
      const socket: ScriptedSocket = { url, sent: [], closed: false, ...events, push: frame => events.message(JSON.stringify(frame)) }
      sockets.push(socket)
      return { send: (text: string) => socket.sent.push(text) > 0, close: () => (socket.closed = true) }
    },
    async request({ url, data }: { url: string, data?: string }) {
      const path = new URL(url).pathname
      const fields = Object.fromEntries(new URLSearchParams(data))
      asked.push({ path, fields })
      const answer = answers[path]
      if (!answer) throw new Error('offline')
      return { statusCode: 200, data: { code: 0, data: await answer(fields) } }
    },
    vibrate: async () => {},
    showToast: () => {},
    inForeground: () => true,
  }

  return { sockets, asked, answers, count: (path: string) => asked.filter(request => request.path === path).length }
}

export function logIn(member_id: number, known: Partial<Member> = {}) {
  setToken(`token of ${member_id}`)
  setMemberInfo({ member_id, status: 1, member_type: 1, ...known } as Member)
}

export const logOut = () => setMemberInfo(null)
