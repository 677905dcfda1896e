import type { ImSession } from '@/types/messaging'
import { conversationsOf, markRead, messagesTo, sendMessage, talkOf, unreadOf } from './messages'
import { accountWith, type Account } from '../member/members'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { isListening } from '../../desk/sockets'

const LONGEST = 1000

const service = { nickname: '平台客服', headimg: '', member_type: 0 }
const peerWith = (id: number) => id ? accountWith(id) : service

/** The receiver of a message: a member, or customer service. */
function peerOf({ member_id }: Account, id: number) {
  if (id === member_id) refuse('不能和自己聊天')
  return peerWith(id)
}

shop.forMember('/api/chat/open', (form, member) => {
  const { nickname, headimg } = peerOf(member, form.number('to_member_id'))
  return { peer: { nickname, headimg } }
})

shop.forMember('/api/chat/history', (form, { member_id }) => pageOf(talkOf(member_id, form.number('to_member_id')), form))

shop.forMember('/api/chat/send', (form, member) => {
  const [to, content, isPicture] = [form.number('to_member_id'), form.text('content'), form.number('content_type') === 1]
  peerOf(member, to)
  if (!content.trim()) refuse('请输入消息内容')
  if (content.length > LONGEST) refuse(`消息不能超过 ${LONGEST} 字`)
  return sendMessage(member.member_id, to, content, isPicture ? 1 : 0)
})

shop.forMember('/api/chat/markRead', (form, { member_id }) => markRead(member_id, form.number('to_member_id')))

shop.forMember('/api/chat/sessionList', (form, { member_id }) => pageOf(conversationsOf(member_id).map(({ peer, latest, unread }): ImSession => {
  const { nickname, headimg, member_type } = peerWith(peer)
  return {
    session_id: peer + 1, to_member_id: peer, is_platform: peer ? 0 : 1,
    peer_name: nickname, peer_avatar: headimg, peer_type: member_type, peer_online: peer && isListening(peer) ? 1 : 0,
    last_message: latest.content_type ? '[图片]' : latest.content, last_time: latest.create_time, unread_count: unread,
  }
}), form))

shop.forMember('/api/chat/poll', (form, { member_id }) => {
  const list = messagesTo(member_id, form.number('last_message_id'))
  return { list, max_message_id: list.at(-1)?.message_id ?? 0, unread: unreadOf(member_id) }
})

shop.forMember('/api/chat/unread', (_, { member_id }) => ({ unread: unreadOf(member_id) }))
