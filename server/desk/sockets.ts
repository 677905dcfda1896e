/** The shop's sockets, and which members listen on them. "/wss" is the one for messages and new orders. */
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

/** Connects a socket. Returns false if no line has this address. */
export function connect(request: IncomingMessage, socket: Duplex, head: Buffer): boolean {
  const line = lines.get(request.url?.split('?')[0] ?? '')
  if (line && now() < outage.until) socket.destroy()
  else if (line) server.handleUpgrade(request, socket, head, line.welcome)
  return line !== undefined
}

export function hangUp() {
  for (const { listeners } of lines.values()) for (const connection of listeners.keys()) connection.terminate()
}

/**
 * Opens a line at `path`. `memberIn` reads from a frame which member is listening.
 * `greeting` makes the frame that this member gets in return.
 */
export function openLine<Frame>(path: string, memberIn: (frame: unknown) => number | undefined, greeting?: (memberId: number) => Frame) {
  /** Each open connection with the id of its member, or 0 until a frame has named the member. */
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
    /** Sends a frame to every connection of a member. Returns how many there are. */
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

/** The line for messages. A frame's `member_id` proves nothing, so only members who are logged in can listen. */
const messaging = openLine<ShopFrame>('/wss', frame => {
  const { type, data } = Object(frame) as Partial<ChatLoginFrame>
  return type === 'chat_login' ? data?.member_id : undefined
})

export const { push } = messaging

export const isListening = (memberId: number) => [...messaging.listeners.values()].includes(memberId)

glance('sockets', 'The open messaging sockets, by member id; 0 until the member is known.', () => [...messaging.listeners.values()])

control('sockets/drop', 'Cuts all sockets, and refuses new ones for some seconds by the shop\'s clock.', { seconds: 10 }, ({ seconds }) => {
  outage.until = now() + seconds
  hangUp()
})
