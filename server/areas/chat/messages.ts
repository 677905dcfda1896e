/** What members write to each other and to the shop's customer service, which is number 0. */
import type { ChatMessage } from '@/types/messaging'
import { newId, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { accountNamed } from '../member/members'
import { remember } from '../../desk/memory'
import { push } from '../../desk/sockets'

interface Kept extends ChatMessage {
  read: boolean
}

const chats = remember(() => {
  const before = (minutes: number, from: number, to: number, content: string, read = true) =>
    ({ from_member_id: from, to_member_id: to, content, content_type: 0 as const, create_time: now() - minutes * 60, read })
  const messages = [
    before(190, 1001, 1002, '今晚有空吗？想打两局峰境传说'),
    before(186, 1002, 1001, '有呀，八点以后都在'),
    before(95, 0, 1001, '您好，您咨询的陪玩券已经到账，有效期 30 天。'),
    before(12, 1002, 1001, '我上线啦，开好房间等你～', false),
  ]
  return { messages: messages.map((message, i): Kept => ({ message_id: i + 1, ...message })) }
})

/** Stores a message and tells the receiver at once when he listens. */
export function sendMessage(from: number, to: number, content: string, content_type: ChatMessage['content_type'] = 0): ChatMessage {
  const message: ChatMessage = {
    message_id: newId(), from_member_id: from, to_member_id: to, content, content_type, create_time: now(),
  }
  chats.messages.push({ ...message, read: false })
  if (to) push(to, { type: 'chat_message', message })
  return message
}

export const messagesTo = (member: number, after = 0): ChatMessage[] => chats.messages
  .filter(message => message.to_member_id === member && message.message_id > after)
  .map(({ read, ...message }) => message)

export const unreadOf = (member: number) => chats.messages.filter(message => message.to_member_id === member && !message.read).length

const idOf = (username: string) => username === 'service' ? 0 : accountNamed(username).member_id

control('message/send', 'Writes a chat message; "service" is the shop\'s customer service.', { from: 'escort', to: 'user', text: '在吗？' },
  ({ from, to, text }) => sendMessage(idOf(from), idOf(to), text))
