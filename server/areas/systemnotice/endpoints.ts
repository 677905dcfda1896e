import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { noticesFor } from './notices'

shop.forMember('/api/systemnotice/summary', (_, { member_id }) => {
  const notices = noticesFor(member_id)
  return { unread_count: notices.filter(({ is_read }) => !is_read).length, latest: notices[0] }
})

shop.forMember('/api/systemnotice/lists', (form, { member_id }) => pageOf(noticesFor(member_id), form))

shop.forMember('/api/systemnotice/markRead', (form, { member_id }) => {
  const wanted = form.number('notice_id')
  for (const notice of noticesFor(member_id)) if (!wanted || notice.notice_id === wanted) notice.is_read = 1
})
