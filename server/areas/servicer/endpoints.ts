import { messageKind, type MessageKind } from '@/types/servicer'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { wareById } from '../goods/catalogue'
import { ownOf, type Account } from '../member/members'
import { allOrders } from '../order/book'
import { say, talkOf } from './room'

const LONGEST = 5000

/** The shop's automatic answers. */
const answers: Record<string, string> = {
  什么时候发货: '<p>下午 4 点前付款的订单当天发出，之后的第二天发出。</p>',
  怎么退款: '<p>在<a href="/pages_tool/order/list">我的订单</a>里打开那笔订单，点“申请退款”就可以了，一般 1 个工作日内处理。</p>',
  陪玩迟到怎么办: '<p>先别急，等 10 分钟还没有上线，可以在订单里申请退款，或者告诉我们订单号。</p>',
  优惠券怎么用: '<p>结算时会自动选上最划算的一张，也可以自己换。</p>',
}

shop.forAnyone('/servicer/api/chat/keyword', () => ({ is_open: 1, keyword_list: Object.keys(answers).map(keyword => ({ keyword })) }))

/** Page 1 has the newest messages; each page has its oldest message first. */
shop.forMember('/servicer/api/chat/dialogs', (form, { member_id }) => {
  const end = talkOf(member_id).length - (Math.max(1, form.number('page')) - 1) * form.number('limit')
  return { list: talkOf(member_id).slice(Math.max(0, end - form.number('limit')), Math.max(0, end)) }
})

shop.forMember('/servicer/api/chat/say', (form, member) => {
  const kind = form.number('content_type')
  if (kind === messageKind.goods) say(member.member_id, true, kind, wareById(form.number('goods_id')) ? form.number('goods_id') : refuse('商品不存在'))
  else if (kind === messageKind.order) say(member.member_id, true, kind, form.pick('order_id', ownOf(member, allOrders())).order_id)
  else sayWords(member, kind === messageKind.image ? kind : messageKind.text, form.text('message'))
})

function sayWords({ member_id }: Account, kind: MessageKind, message: string) {
  if (!message.trim()) refuse('发送内容不能为空')
  if (message.length > LONGEST) refuse('内容太长，请分开发送')
  say(member_id, true, kind, message)
  const answer = kind === messageKind.text && answers[message]
  if (answer) say(member_id, false, kind, answer)
}

/** The room keeps its talk, so a member who leaves changes nothing. */
shop.forMember('/servicer/api/chat/bye', () => {})
