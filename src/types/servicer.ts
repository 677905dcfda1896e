/** The chat room, where a member talks with an agent of the shop's customer service. */

/** The kinds of messages in the room: the values of `content_type`. */
export const messageKind = { text: 0, goods: 1, order: 2, image: 3 } as const

export type MessageKind = typeof messageKind[keyof typeof messageKind]

/** A message in the room. It has neither id nor time, so only its place in the list tells two equal ones apart. */
export interface ServiceDialogItem {
  content_type: MessageKind
  /** 0 when the member said it, anything else when the agent did. */
  type: number
  /** HTML, or the path of an image: the member's message is in the first field, the agent's in the second. */
  consumer_say: string
  servicer_say: string
  goods_sku_id: number
  order_id: number
}

interface RoomKeywords {
  /** 1 when the room offers the keywords. */
  is_open: number
  keyword_list?: { keyword: string }[]
}

/** The agent whom a member is bound to, 0 while none is on duty. */
export interface BoundAgent {
  servicer_id: number
  site_id: number
}

/** The client's message on the room's own socket, "/servicer/wss", beside the bare text "ping". */
export interface RoomLoginFrame {
  type: 'login'
  token: string
}

/** The shop's messages on that socket, beside the bare text "pong": who the agent is, and that there are new messages to fetch. */
export type RoomFrame = { type: 'bound', agent: BoundAgent } | { type: 'news' }

type Saying<Fields> = Fields & { content_type: number, servicer_id: number, site_id?: number }

export interface ServicerEndpoints {
  '/servicer/api/chat/keyword': { answer: RoomKeywords }
  /** Page 1 has the newest, and each page the oldest first. */
  '/servicer/api/chat/dialogs': { asked: BoundAgent & { page: number, limit: number }, answer: { list: ServiceDialogItem[] } }
  '/servicer/api/chat/say': {
    /** `goods_id` is the number of a SKU, `relate_data` JSON text that may name the activity it belongs to. */
    asked: Saying<{ message: string }> | Saying<{ goods_id: number, relate_data: string }> | Saying<{ order_id: number }>
    answer: null
  }
  '/servicer/api/chat/bye': { asked: BoundAgent, answer: null }
}
