import type { EscortNewOrder } from './escortOrder'

export interface ChatMessage {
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

/** What a client says on the messaging socket to bind it to its member. */
export interface ChatLoginFrame {
  type: 'chat_login'
  data: { member_id: number, member_type: number, site_id: number }
}

/** What the shop says on the messaging socket, beside the bare text "pong". */
export type ShopFrame =
  | { type: 'chat_message', message: ChatMessage }
  | { type: 'escort_new_order', order: EscortNewOrder }

export interface MessagingEndpoints {
  '/api/chat/poll': { asked: { last_message_id: number }, answer: { list?: ChatMessage[], max_message_id?: number, unread?: number } }
  '/api/chat/unread': { answer: { unread?: number } }
}
