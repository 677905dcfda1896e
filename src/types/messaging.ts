import type { NoFields, PageFields } from './api'
import type { EscortNewOrder } from './escortOrder'
import type { Flag } from './member'

export interface ImMessage {
  /** Grows with time. */
  message_id: number
  /** 0 is the shop's customer service, here and in `to_member_id`. */
  from_member_id: number
  to_member_id: number
  /** The text, or the path of an image. */
  content: string
  /** 0 text, 1 image. */
  content_type: 0 | 1
  /** Seconds. */
  create_time: number
}

/** The client's message on the messaging socket that binds the socket to its member. */
export interface ChatLoginFrame {
  type: 'chat_login'
  data: { member_id: number, member_type: number, site_id: number }
}

/** The shop's messages on the messaging socket, beside the bare text "pong". */
export type ShopFrame =
  | { type: 'chat_message', message: ImMessage }
  | { type: 'escort_new_order', order: EscortNewOrder }

/** The other side of a conversation. */
export interface ChatPeer {
  nickname?: string
  headimg?: string
}

/** An entry in a member's list of conversations. */
export interface ImSession {
  session_id: number
  /** The member on the other side; 0 is the shop's customer service. */
  to_member_id: number
  is_platform: Flag
  peer_name: string
  peer_avatar?: string
  peer_online: Flag
  /** 1 is an escort. */
  peer_type: number
  last_message: string
  /** Seconds. */
  last_time: number
  unread_count: number
}

export interface MessagingEndpoints {
  '/api/chat/open': { asked: { to_member_id: number }, answer: { peer?: ChatPeer } }
  /** The newest first. */
  '/api/chat/history': { asked: PageFields & { to_member_id: number }, answer: { list: ImMessage[], page_count?: number } }
  '/api/chat/send': { asked: Pick<ImMessage, 'to_member_id' | 'content' | 'content_type'>, answer: ImMessage }
  '/api/chat/markRead': { asked: { to_member_id: number }, answer: null }
  '/api/chat/sessionList': { asked: PageFields, answer: { list: ImSession[], page_count?: number } }
  '/api/chat/poll': { asked: { last_message_id: number }, answer: { list?: ImMessage[], max_message_id?: number, unread?: number } }
  '/api/chat/unread': { asked: NoFields, answer: { unread?: number } }
}
