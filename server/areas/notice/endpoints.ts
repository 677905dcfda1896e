/** What the shop has to announce. */
import type { NoticePage, NoticeSummary } from '@/types/notice'
import { days, now } from '../../desk/clock'
import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'

/** Titles by id with their age in days. */
const notices: [title: string, age: number][] = [
  ['新人首单立减 10 元，下单时自动使用', 1],
  ['周末开黑节：全场游伴八折，周五 18:00 开始', 2],
  ['语音房升级完成，通话更清晰', 5],
  ['请在平台内沟通和付款，谨防私下交易', 9],
  ['春节期间客服服务时间调整为 10:00 至 22:00', 20],
]

const summaries = (): NoticeSummary[] => notices
  .map(([title, age], index): NoticeSummary => ({ id: index + 1, title, is_top: index === 3 ? 1 : 0, create_time: now() - days(age) }))
  .sort((one, other) => other.is_top - one.is_top || other.create_time - one.create_time)

shop.forAnyone('/api/notice/page', (form): NoticePage => {
  const wanted = form.text('id_arr').split(',').filter(Boolean).map(Number)
  const chosen = summaries().filter(notice => wanted.includes(notice.id))
  return wanted.length ? { list: chosen, count: chosen.length } : pageOf(summaries(), form)
})
