/** The shop's announcements. */
import type { NoticePage, NoticeSummary } from '@/types/notice'
import { morning } from '../../desk/clock'
import { pageOf, pickedOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { storyHtml } from '../../desk/story'

/** By id, each with its age in days. */
const notices: [title: string, age: number, ...story: string[]][] = [
  ['新人见面礼：注册就送 5 元优惠券', 1, '优惠券注册后自动放进你的账户，七天内有效，没有最低消费。下单时在「优惠券」里选用。'],
  [
    '周末 85 折券：好物和游伴都能用', 2, '满 100 元打八五折，最多减 40 元，领取后三天内有效。', 'upload/adv/coupon-card-750x360.jpg',
    '# 怎么用', '<ol><li>在首页的「领券中心」领取。</li><li>挑好物，或者选好游戏和游伴。</li><li>下单时在「优惠券」里选用。</li></ol>',
  ],
  ['打赏新添「梦幻城堡」，送给陪你熬夜的 TA', 5, '在游伴的页面上轻触礼物就能送出，对方马上就会知道。'],
  ['请在平台内沟通和付款，谨防私下交易', 9, '<strong>任何要求你加微信、扫码或转账的人都不是我们的客服。</strong>', '平台外的交易没有保障，也无法退款。遇到这种情况，请马上告诉在线客服。'],
  ['人工客服全天在线，深夜开黑也有人管', 20, '付款、退款或游伴没有上线，都可以在首页的「在线客服」里找到我们。'],
]

const summaries = (): NoticeSummary[] => notices
  .map(([title, age], index): NoticeSummary => ({ id: index + 1, title, is_top: index === 3 ? 1 : 0, create_time: morning(age) }))
  .sort((one, other) => other.is_top - one.is_top || other.create_time - one.create_time)

shop.forAnyone('/api/notice/page', (form): NoticePage => {
  const chosen = pickedOf(summaries(), form, 'id_arr', 'id')
  return chosen ? { list: chosen, count: chosen.length } : pageOf(summaries(), form)
})

shop.forAnyone('/api/notice/info', form => {
  const { id, title, create_time } = form.pick('id', summaries())
  return { title, content: storyHtml(...notices[id - 1]!.slice(2) as string[]), create_time }
})
