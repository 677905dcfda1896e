/**
 * The messages of the chat room, the oldest first. The shop's entries have no ids:
 * the entries before them tell which ones are new.
 */
import { shallowRef } from 'vue'
import type { MessageKind } from '@/types/servicer'

export interface Said {
  mine: boolean
  kind: MessageKind
  /** HTML, the path of a picture, or the number of a SKU or an order. */
  content: string
}

export interface RoomMessage extends Said {
  /** Stays when the shop's entry takes the place of the phone's copy. */
  key: number
  /** Only set while the shop's history doesn't show the message yet. "sent" has been accepted, "lost" may have been. */
  state?: 'unsent' | 'sending' | 'sent' | 'lost'
}

export const PAGE_SIZE = 15

const isKept = ({ state }: RoomMessage) => !state
const isUnderWay = ({ state }: RoomMessage) => state === 'sending' || state === 'sent'
const isSame = (one: Said, other: Said) => one.mine === other.mine && one.kind === other.kind && one.content === other.content

/** How many entries of the newest page are new: those behind the last ones that are known. If these aren't on the page, all are new. */
function countNew(page: Said[], known: Said[]): number {
  const news = page.findIndex((_, fresh) => {
    const end = known.slice(fresh - page.length)
    return end.length === page.length - fresh && end.every((entry, i) => isSame(entry, page[i]!))
  })
  return news < 0 ? page.length : news
}

/** The phone's copy of a message that has become this entry. The shop may have tidied up the text of one that it has accepted. */
const copyOf = (entry: Said, messages: RoomMessage[]) =>
  messages.find(copy => (isUnderWay(copy) || copy.state === 'lost') && isSame(copy, entry))
  ?? messages.find(copy => copy.state === 'sent' && copy.mine === entry.mine && copy.kind === entry.kind)

export function createDialog() {
  const messages = shallowRef<RoomMessage[]>([])
  let keys = 0

  const kept = () => messages.value.filter(isKept)

  /** Takes the shop's newest page. If it has none of the known entries, the list begins anew with it, and the result is true. */
  function takeNewest(page: Said[]): boolean {
    const fresh = countNew(page, kept())
    if (!fresh) return false
    const begins = fresh === page.length
    let others = begins ? messages.value.filter(message => !isKept(message)) : messages.value
    const added = page.slice(-fresh).map((entry): RoomMessage => {
      const copy = entry.mine ? copyOf(entry, others) : undefined
      others = others.filter(other => other !== copy)
      return { ...entry, key: copy?.key ?? ++keys }
    })
    // A message that is still under way will stand behind these in the shop's history, too.
    const waits = (message: RoomMessage) => begins || isUnderWay(message)
    messages.value = [...others.filter(message => !waits(message)), ...added, ...others.filter(waits)]
    return begins
  }

  /** Takes the page that `olderPage` named; some of its newest may be here already. */
  function takeOlder(page: Said[]): void {
    const here = kept().length % PAGE_SIZE
    const older = page.slice(0, Math.max(0, page.length - here)).map(entry => ({ ...entry, key: ++keys }))
    messages.value = [...older, ...messages.value]
  }

  function add(said: Said, state: RoomMessage['state']): RoomMessage {
    const message = { ...said, key: ++keys, state }
    messages.value = [...messages.value, message]
    return message
  }

  return {
    messages, takeNewest, takeOlder, add,
    /** The page of the shop's history that goes on where this list begins. */
    olderPage: () => Math.floor(kept().length / PAGE_SIZE) + 1,
    newest: () => kept().at(-1)?.key,
    isOpen: ({ key }: RoomMessage) => messages.value.some(message => message.key === key && !isKept(message)),
    mark: (copy: RoomMessage, state: RoomMessage['state']) =>
      (messages.value = messages.value.map(message => message.key === copy.key && !isKept(message) ? { ...message, state } : message)),
    /** Puts a copy at the end, on its way to the shop. */
    renew(copy: RoomMessage): RoomMessage {
      const renewed = { ...copy, state: 'sending' } as const
      messages.value = [...messages.value.filter(({ key }) => key !== copy.key), renewed]
      return renewed
    },
  }
}
