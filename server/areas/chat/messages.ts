/** Messages between members, and between members and the shop's customer service, which is number 0. */
import type { ImMessage } from '@/types/messaging'
import { newId, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { earlierTalk } from './earlierTalk'
import { accountNamed } from '../member/members'
import { remember } from '../../desk/memory'
import { push } from '../../desk/sockets'

interface Kept extends ImMessage {
  read: boolean
}

const chats = remember(() => ({ messages: earlierTalk().map((said, i): Kept => ({ message_id: i + 1, ...said })) }))

/** Stores a message, and sends it at once to a receiver who is listening. */
export function sendMessage(from: number, to: number, content: string, content_type: ImMessage['content_type'] = 0): ImMessage {
  const message: ImMessage = {
    message_id: newId(), from_member_id: from, to_member_id: to, content, content_type, create_time: now(),
  }
  chats.messages.push({ ...message, read: false })
  if (to) push(to, { type: 'chat_message', message })
  return message
}

const asSent = ({ read, ...message }: Kept): ImMessage => message

export const messagesTo = (member: number, after = 0): ImMessage[] => chats.messages
  .filter(message => message.to_member_id === member && message.message_id > after)
  .map(asSent)

export const unreadOf = (member: number) => unread(chats.messages, member)

const unread = (messages: Kept[], member: number) => messages.filter(message => message.to_member_id === member && !message.read).length

const isBetween = (one: number, other: number) => ({ from_member_id, to_member_id }: ImMessage) =>
  (from_member_id === one && to_member_id === other) || (from_member_id === other && to_member_id === one)

/** Messages that two members have written to each other, the newest first. */
export const talkOf = (one: number, other: number): ImMessage[] => chats.messages.filter(isBetween(one, other)).map(asSent).reverse()

export function markRead(member: number, from: number) {
  for (const message of chats.messages) if (message.to_member_id === member && message.from_member_id === from) message.read = true
}

/**
 * The conversations of a member: customer service first, then the others, the latest first.
 * Each has the other's number, the newest message and how many are unread.
 */
export function conversationsOf(member: number) {
  const byPeer = new Map<number, Kept[]>()
  for (const message of chats.messages) {
    const { from_member_id, to_member_id } = message
    const peer = from_member_id === member ? to_member_id : to_member_id === member ? from_member_id : undefined
    if (peer !== undefined) byPeer.set(peer, [...byPeer.get(peer) ?? [], message])
  }
  return [...byPeer]
    .map(([peer, messages]) => ({ peer, latest: messages.at(-1)!, unread: unread(messages, member) }))
    .sort((one, other) => Number(one.peer !== 0) - Number(other.peer !== 0) || other.latest.message_id - one.latest.message_id)
}

const idOf = (username: string) => username === 'service' ? 0 : accountNamed(username).member_id

control('message/send', 'Writes a chat message; "service" is the shop\'s customer service.', { from: 'escort', to: 'user', text: '在吗？' },
  ({ from, to, text }) => sendMessage(idOf(from), idOf(to), text))
