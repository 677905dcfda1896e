import { messagesTo, unreadOf } from './messages'
import { shop } from '../../desk/shop'

shop.forMember('/api/chat/poll', (form, { member_id }) => {
  const list = messagesTo(member_id, form.number('last_message_id'))
  return { list, max_message_id: list.at(-1)?.message_id ?? 0, unread: unreadOf(member_id) }
})

shop.forMember('/api/chat/unread', (_, { member_id }) => ({ unread: unreadOf(member_id) }))
