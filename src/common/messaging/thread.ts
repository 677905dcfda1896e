/**
 * The messages of one conversation, each once and in the shop's order. While a message is being sent, the phone's copy of it
 * stands at the end; a copy that has failed stays in its place.
 */
import { shallowRef } from 'vue'
import type { ImMessage } from '@/types/messaging'

export interface ThreadMessage extends ImMessage {
  /** Stays when the shop's record takes the place of the phone's copy. */
  key: number
  /** Only set on copies. Their `message_id` is below 0. */
  __sending?: boolean
  __failed?: boolean
  /** On a copy: the shop's newest message when it was written. The shop gives the sent message a greater number. */
  after?: number
  /** On a copy that has failed: the shop's newest message at that time, if there was one. The copy stays behind it. */
  behind?: number
}

const isCopy = ({ message_id }: ImMessage) => message_id < 0

const place = (message: ThreadMessage) => isCopy(message) ? message.behind ?? Number.MAX_VALUE : message.message_id

const inOrder = (one: ThreadMessage, other: ThreadMessage) =>
  place(one) - place(other) || Number(isCopy(one)) - Number(isCopy(other)) || Math.abs(one.message_id) - Math.abs(other.message_id)

/** Whether a message from the shop may be the one that this copy stands for. */
const fits = (copy: ThreadMessage, message: ImMessage) => isCopy(copy) && message.message_id > copy.after!
  && message.from_member_id === copy.from_member_id
  && message.content === copy.content && message.content_type === copy.content_type

export function createThread() {
  const messages = shallowRef<ThreadMessage[]>([])
  let copies = 0
  /** Copies that made room for a message from the history or the socket, by that message's number. */
  const takenFor = new Map<number, ThreadMessage>()

  const find = (id: number) => messages.value.find(({ message_id }) => message_id === id)
  const newest = () => messages.value.findLast(message => !isCopy(message))?.message_id ?? 0
  const show = (list: ThreadMessage[]) => (messages.value = list.sort(inOrder))
  const without = (id: number) => messages.value.filter(({ message_id }) => message_id !== id)

  /** Adds messages from the shop, and tells whether any of them is new. */
  function take(arrived: readonly ImMessage[]): boolean {
    const known = new Set(messages.value.map(({ message_id }) => message_id))
    const isFresh = ({ message_id }: ImMessage) => !known.has(message_id) && known.add(message_id)
    const fresh = arrived.filter(isFresh).sort((one, other) => one.message_id - other.message_id)
    if (!fresh.length) return false
    const open = messages.value.filter(isCopy)
    const taken = fresh.map((message): ThreadMessage => {
      const index = open.findIndex(copy => fits(copy, message))
      const [copy] = index < 0 ? [] : open.splice(index, 1)
      if (copy) takenFor.set(message.message_id, copy)
      return { ...message, key: copy?.key ?? message.message_id }
    })
    show([...messages.value.filter(message => !isCopy(message)), ...taken, ...open])
    return true
  }

  /** Adds the phone's copy of a message that is about to be sent. One that is sent again keeps its key. */
  function add(message: Omit<ImMessage, 'message_id'>, key?: number): ThreadMessage {
    const message_id = -++copies
    const copy = { ...message, message_id, key: key ?? message_id, after: newest(), __sending: true }
    show([...messages.value, copy])
    return copy
  }

  /** Puts the message with which the shop has answered in the place of its copy. */
  function settle(copy: ThreadMessage, message: ImMessage): void {
    // A message from the history has replaced the copy already. It may be an equal one that the member has sent from another phone.
    if (!find(copy.message_id)) return void take([message])
    const other = takenFor.get(message.message_id)
    const rest = without(copy.message_id).filter(({ message_id }) => message_id !== message.message_id)
    // The message had taken the place of another copy with the same text. Nobody knows what became of that one, so it is shown again.
    show([...rest, { ...message, key: copy.key }, ...other ? [other] : []])
    if (other) mark(other, 'lost')
    takenFor.set(message.message_id, copy)
  }

  /** "unsent" when the shop certainly doesn't have it, "lost" when it may. */
  function mark({ message_id }: ThreadMessage, state: 'sending' | 'unsent' | 'lost'): void {
    const failed = state !== 'sending'
    const changes = { __sending: !failed, __failed: failed, behind: (failed && newest()) || undefined, ...state === 'unsent' && { after: Infinity } }
    show(messages.value.map(message => message.message_id === message_id ? { ...message, ...changes } : message))
  }

  return {
    messages, take, add, settle, mark,
    has: ({ message_id }: ThreadMessage) => find(message_id) !== undefined,
    remove: ({ message_id }: ThreadMessage) => show(without(message_id)),
  }
}
