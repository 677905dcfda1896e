/** What the shop has to announce. */
import type { NoticePage, NoticeSummary } from '@/types/notice'
import { morning } from '../../desk/clock'
import { pageOf, pickedOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { storyHtml } from '../../desk/story'

/** By id, each with its age in days. */
const notices: [title: string, age: number, ...story: string[]][] = [
  ['新人见面礼：注册就送 5 元优惠券', 1, '优惠券注册后自动放进你的账户，七天内有效，没有最低消费。下单时在「优惠券」里选用。'],
  [
    '周末开黑节：全场游伴八折，周五 18:00 开始', 2, '周五 18:00 至周日 24:00，全场游伴八折，部分热门游伴需要提前预约。', 'upload/adv/team-night-750x360.jpg',
    '# 怎么参加', '<ol><li>在首页选择游戏和游伴。</li><li>下单时自动按八折计算。</li><li>周日 24:00 前完成的订单都算。</li></ol>',
  ],
  ['语音房升级完成，通话更清晰', 5, '新的降噪算法已经上线。如果听到回声，请更新到最新版本后重试。'],
  ['请在平台内沟通和付款，谨防私下交易', 9, '<strong>任何要求你加微信、扫码或转账的人都不是我们的客服。</strong>', '平台外的交易没有保障，也无法退款。遇到这种情况，请在聊天页右上角举报。'],
  ['春节期间客服服务时间调整为 10:00 至 22:00', 20, '正月初一到初七，人工客服的服务时间为 10:00 至 22:00，其余时间请留言。'],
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
