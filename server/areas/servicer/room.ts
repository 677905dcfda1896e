/** The chat room of customer service. Testers play its agent, through the controls. */
import { messageKind, type ServiceDialogItem, type RoomFrame, type RoomLoginFrame } from '@/types/servicer'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { openLine } from '../../desk/sockets'
import { accountNamed, memberOf } from '../member/members'
import { earlierRoom, itemOf } from './earlierRoom'

const AGENT = 1

const room = remember(() => ({
  onDuty: true,
  /** By member id. */
  talks: new Map([[1001, earlierRoom()]]),
}))

/** Tells a member's phone which agent it talks to: 0 while nobody is on duty. */
const bound = (): RoomFrame => ({ type: 'bound', agent: { servicer_id: room.onDuty ? AGENT : 0, site_id: 1 } })

const line = openLine<RoomFrame>('/servicer/wss', frame => {
  const { type, token } = Object(frame) as Partial<RoomLoginFrame>
  return type === 'login' ? memberOf(String(token))?.member_id : undefined
}, bound)

export const talkOf = (member: number): readonly ServiceDialogItem[] => room.talks.get(member) ?? []

export function say(member: number, ...what: Parameters<typeof itemOf>) {
  room.talks.set(member, [...talkOf(member), itemOf(...what)])
  line.push(member, { type: 'news' })
}

control('servicer/say', 'Writes as the agent in a member\'s chat room: HTML, the number of a SKU or of an order, or the path of an image.',
  { to: 'user', kind: ['text', 'goods', 'order', 'image'], content: '<p>您好，请问有什么可以帮您？</p>' }, ({ to, kind, content }) => {
    say(accountNamed(to).member_id, false, messageKind[kind], content)
  })

control('servicer/duty', 'The agent leaves the chat room, or comes back.', { agent: ['gone', 'there'] }, ({ agent }) => {
  room.onDuty = agent === 'there'
  for (const member of new Set(line.listeners.values())) line.push(member, bound())
})
