/** The shop's sockets: who listens, and what the shop tells him. "/wss" is the one for messages and new orders. */
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import type { ChatLoginFrame, ShopFrame } from '@/types/messaging'
import { now } from './clock'
import { control, glance } from './controls'
import { written } from './handwriting'
import { isLoggedIn } from '../areas/member/members'
import { remember } from './memory'

const server = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 })
const lines = new Map<string, ReturnType<typeof openLine>>()
const outage = remember(() => ({ until: 0 }))

/** False for an address without a line. */
export function connect(request: IncomingMessage, socket: Duplex, head: Buffer): boolean {
  const line = lines.get(request.url?.split('?')[0] ?? '')
  if (line && now() < outage.until) socket.destroy()
  else if (line) server.handleUpgrade(request, socket, head, line.welcome)
  return line !== undefined
}

export function hangUp() {
  for (const { listeners } of lines.values()) for (const connection of listeners.keys()) connection.terminate()
}

/** Opens a socket. `memberIn` reads from a frame which member is listening, and `greeting` makes the frame that he is sent then. */
export function openLine<Frame>(path: string, memberIn: (frame: unknown) => number | undefined, greeting?: (memberId: number) => Frame) {
  /** Each open connection and the member it belongs to, 0 before he has said who he is. */
  const listeners = new Map<WebSocket, number>()

  function hear(connection: WebSocket, text: string) {
    if (text === 'ping') return connection.send('pong')
    const member = memberIn(read(text))
    if (typeof member !== 'number' || !isLoggedIn(member)) return
    listeners.set(connection, member)
    if (greeting) connection.send(written(greeting(member)))
  }

  const line = {
    listeners,
    welcome(connection: WebSocket) {
      listeners.set(connection, 0)
      connection.on('close', () => listeners.delete(connection))
      connection.on('error', () => connection.terminate())
      connection.on('message', frame => hear(connection, String(frame)))
    },
    /** Sends a frame to every connection of a member; tells how many there are. */
    push(memberId: number, frame: Frame): number {
      const open = [...listeners].filter(([, id]) => id === memberId && isLoggedIn(id))
      for (const [connection] of open) connection.send(written(frame))
      return open.length
    },
  }
  lines.set(path, line)
  return line
}

function read(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

/** The frame proves nothing, so it only binds members who are logged in. */
const messaging = openLine<ShopFrame>('/wss', frame => {
  const { type, data } = Object(frame) as Partial<ChatLoginFrame>
  return type === 'chat_login' ? data?.member_id : undefined
})

export const { push } = messaging

export const isListening = (memberId: number) => [...messaging.listeners.values()].includes(memberId)

glance('sockets', 'The open messaging sockets, by member id; 0 has not logged in yet.', () => [...messaging.listeners.values()])

control('sockets/drop', 'Cuts all sockets and refuses new ones for some seconds of the shop\'s clock.', { seconds: 10 }, ({ seconds }) => {
  outage.until = now() + seconds
  hangUp()
})
