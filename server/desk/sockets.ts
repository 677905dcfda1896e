/** The messaging socket "/wss": who listens, and what the shop tells him. */
import type { IncomingMessage } from 'node:http'
import type { Duplex } from 'node:stream'
import { WebSocketServer, type WebSocket } from 'ws'
import type { ChatLoginFrame, ShopFrame } from '@/types/messaging'
import { now } from './clock'
import { control, glance } from './controls'
import { isLoggedIn } from '../areas/member/members'
import { remember } from './memory'

const line = new WebSocketServer({ noServer: true, maxPayload: 64 * 1024 })
/** Each open connection and the member it belongs to, 0 before he has said who he is. */
const listeners = new Map<WebSocket, number>()
const outage = remember(() => ({ until: 0 }))

export function connect(request: IncomingMessage, socket: Duplex, head: Buffer) {
  if (now() < outage.until) return socket.destroy()
  line.handleUpgrade(request, socket, head, connection => {
    listeners.set(connection, 0)
    connection.on('close', () => listeners.delete(connection))
    connection.on('error', () => connection.terminate())
    connection.on('message', frame => hear(connection, String(frame)))
  })
}

export function hangUp() {
  for (const connection of listeners.keys()) connection.terminate()
}

/** Sends a frame to every connection of a member; tells how many there are. */
export function push(memberId: number, frame: ShopFrame): number {
  const open = [...listeners].filter(([, id]) => id === memberId && isLoggedIn(id))
  for (const [connection] of open) connection.send(JSON.stringify(frame))
  return open.length
}

export const isListening = (memberId: number) => [...listeners.values()].includes(memberId)

function hear(connection: WebSocket, text: string) {
  if (text === 'ping') return connection.send('pong')
  const member = chatLogin(text)?.member_id
  // The frame proves nothing, so it only binds members who are logged in.
  if (typeof member === 'number' && isLoggedIn(member)) listeners.set(connection, member)
}

function chatLogin(text: string): Partial<ChatLoginFrame['data']> | undefined {
  try {
    const frame = JSON.parse(text) as Partial<ChatLoginFrame> | null
    return frame?.type === 'chat_login' ? frame.data : undefined
  } catch {
    return undefined
  }
}

glance('sockets', 'The open messaging sockets, by member id; 0 has not logged in yet.', () => [...listeners.values()])

control('sockets/drop', 'Cuts all messaging sockets and refuses new ones for some seconds of the shop\'s clock.', { seconds: 10 }, ({ seconds }) => {
  outage.until = now() + seconds
  hangUp()
})
