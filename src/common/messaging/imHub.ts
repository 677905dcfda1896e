/**
 * The one line to the shop for chat messages, the unread count and new companion orders:
 * a socket while it holds, polling while it doesn't.
 */
import { ref } from 'vue'
import { openSocket, type Socket } from '@/shell/socket'
import { store } from '@/store/state'
import type { EscortNewOrder } from '@/types/escortOrder'
import type { ChatLoginFrame, ChatMessage, ShopFrame } from '@/types/messaging'
import { askForMember, audience, listIn, oneAtATime } from './background'
import { config } from '../config'
import { isEscort } from './escort'
import { keep, memberId, raise, recall } from './memberMemory'

const KEEP_ALIVE = 25_000
const POLL = 8_000
const FIRST_WAIT = 2_000
const LONGEST_WAIT = 30_000

type Timer = ReturnType<typeof setTimeout>

let started = false
/** The connection that counts; what an earlier one still says is not heard. */
let socket: Socket | undefined
const connected = ref(false)
/** The connection has said something since it was last asked to. */
let awake = false
let boundMember = 0
/** Reconnections since a connection last opened. */
let attempts = 0
let unread = 0
let keepAlive: Timer | undefined
let reconnection: Timer | undefined
let polling: Timer | undefined

/** Messages since the last start, for the socket and the polls both bring them. */
const arrived = new Set<number>()
/** Raised when the unread count changes by anything but the shop's own count. */
let changes = 0

const messages = audience<ChatMessage>()
const unreadChanges = audience<number>()
const newOrders = audience<EscortNewOrder>()

export const onMessage = messages.join
export const onEscortNewOrder = newOrders.join

/** The listener hears the present count at once. */
export function onUnreadChange(listener: (count: number) => void): () => void {
  const leave = unreadChanges.join(listener)
  listener(unread)
  return leave
}

/** New orders and messages arrive by themselves. Can be watched. */
export const isIMSocketReady = () => connected.value

export const getUnreadCount = () => unread

export function decreaseUnread(count: number): void {
  changes++
  setUnread(unread - (Number(count) || 0))
}

function setUnread(count: unknown): void {
  unread = Math.max(0, Number(count) || 0)
  unreadChanges.tell(unread)
}

/** Starts or resumes for the member who is logged in, and stops when nobody is. */
export function startIM(): void {
  const member = store.token ? memberId() : 0
  if (!member) return stopIM()
  if (boundMember && boundMember !== member) stopIM()
  boundMember = member
  if (started) {
    connect()
    void poll()
    return
  }
  started = true
  attempts = 0
  void refreshUnread()
  connect()
}

export function stopIM(): void {
  started = false
  clearTimeout(reconnection)
  letGo()
  stopPolling()
  arrived.clear()
  setUnread(0)
}

export function resetIM(): void {
  stopIM()
  keep('im_last_message_id', 0)
  for (const listeners of [messages, unreadChanges, newOrders]) listeners.dismiss()
}

/** Makes sure that the shop knows whose connection this is, and fetches what may have been missed. */
export function ensureBound(): void {
  if (connected.value) logIn()
  else connect()
  void poll()
}

export async function refreshUnread(): Promise<number> {
  if (!store.token) setUnread(0)
  else await renewUnread(() => askForMember('/api/chat/unread', {}))
  return unread
}

/** Takes the shop's count over, but asks anew when it may not know yet what has come or been read meanwhile. */
async function renewUnread<Reply extends { unread?: number }>(ask: () => Promise<Reply | undefined>): Promise<Reply | undefined> {
  const before = changes
  const reply = await ask()
  if (reply && changes === before) setUnread(reply.unread)
  else if (reply) void poll()
  return reply
}

function socketAddress(): string {
  if (config.webSocket.includes('://')) return config.webSocket
  return config.baseUrl && `${config.baseUrl.replace(/^http/i, 'ws').replace(/\/+$/, '')}/wss`
}

function connect(): void {
  if (!started || socket) return
  const address = socketAddress()
  if (!address || !memberId()) return startPolling()

  const mine: Socket = openSocket(address, {
    open: () => socket === mine && opened(),
    message: text => {
      if (socket !== mine) return
      awake = true
      hear(text)
    },
    error: () => socket === mine && lost(),
    close: () => socket === mine && lost(),
  })
  socket = mine
}

function opened(): void {
  connected.value = awake = true
  attempts = 0
  clearTimeout(reconnection)
  stopPolling()
  logIn()
  keepAlive = setInterval(() => {
    // A phone that has changed its network may keep a dead connection open for minutes.
    if (!awake) return lost()
    awake = false
    socket?.send('ping')
    logIn()
  }, KEEP_ALIVE)
  void poll()
}

function logIn(): void {
  const member_id = memberId()
  if (!member_id) return
  const data = { member_id, member_type: isEscort() ? 1 : 0, site_id: Number(store.siteInfo?.site_id) || 1 }
  socket?.send(JSON.stringify({ type: 'chat_login', data } satisfies ChatLoginFrame))
}

function letGo(): void {
  const old = socket
  socket = undefined
  connected.value = false
  clearInterval(keepAlive)
  old?.close()
}

function lost(): void {
  letGo()
  clearTimeout(reconnection)
  reconnection = setTimeout(connect, Math.min(FIRST_WAIT * 2 ** attempts, LONGEST_WAIT))
  attempts++
  if (attempts > 1) startPolling()
}

function hear(text: string): void {
  const frame = frameOf(text)
  if (frame?.type === 'chat_message' && frame.message) {
    if (!isNews(frame.message)) return
    decreaseUnread(-1)
    messages.tell(frame.message)
  } else if (frame?.type === 'escort_new_order' && frame.order) newOrders.tell(frame.order)
}

function frameOf(text: string): Partial<ShopFrame> | null {
  try {
    return JSON.parse(text) as Partial<ShopFrame> | null
  } catch {
    return null
  }
}

function isNews({ message_id }: ChatMessage): boolean {
  const known = arrived.has(Number(message_id))
  arrived.add(Number(message_id))
  return !known
}

function startPolling(): void {
  if (polling) return
  polling = setInterval(poll, POLL)
  void poll()
}

function stopPolling(): void {
  clearInterval(polling)
  polling = undefined
}

/** Up to `im_last_message_id` nothing is missing; what the socket brought may have left out others before it. */
const poll = oneAtATime(async () => {
  if (!store.token) return
  const reply = await renewUnread(() => askForMember('/api/chat/poll', { last_message_id: recall('im_last_message_id') }))
  const list = listIn(reply)
  for (const { message_id } of list) raise('im_last_message_id', message_id)
  raise('im_last_message_id', reply?.max_message_id)
  // The count stands already: a page that shows a message takes it off again.
  list.filter(isNews).forEach(messages.tell)
})
