/** Themed sales, each with goods of its own. */
import { days, now, today } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { goodsById, waresOf, type Ware } from '../goods/catalogue'
import { tagPrice } from '../goods/prices'

interface Theme {
  topic_id: number
  topic_name: string
  bg_color: string
  start_time: number
  end_time: number
  /** The price as a share of the usual one. */
  percent: number
  goods: number[]
  content: string
}

const shelf = remember(() => ({
  topics: ([
    ['峰境传说 周年庆', '#2b2350', -3, 9, 88, [132, 161, 141, 143, 106, 101, 103], '周年庆期间，主题商品限时特惠；点券卡不参与退换。'],
    ['深夜食堂补给站', '#f6b352', -1, 2, 80, [121, 122, 104, 123], '夜猫子专属价，每天 16:00 前下单当天发出。'],
    ['宿舍改造计划', '#3b8686', -20, 25, 85, [152, 153, 108, 110, 151, 154, 155, 131], '十平米也能住得舒服。'],
    ['开学装备清单', '#5b8def', -40, -5, 90, [102, 103, 144], '活动已结束，感谢参与。'],
  ] as const).map(([topic_name, bg_color, from, to, percent, goods, content], index): Theme => ({
    topic_id: index + 1, topic_name, bg_color, percent, goods: [...goods], content,
    start_time: today() + days(from), end_time: today() + days(to) - 1,
  })),
}))

export const allTopics = (): readonly Theme[] => shelf.topics
export const isOver = ({ end_time }: Theme) => end_time < now()
export const goodsIn = ({ goods }: Theme) => goods.map(id => goodsById(id)!).filter(({ on_sale }) => on_sale)

/** The number of a topic's entry for a SKU. */
export const entryId = ({ topic_id, goods }: Theme, { goods: { goods_id, skus }, sku }: Ware) =>
  topic_id * 10_000 + goods.indexOf(goods_id) * 100 + skus.indexOf(sku) + 1

export function entryWith(id: number): { topic: Theme, ware: Ware } | undefined {
  const topic = shelf.topics.find(({ topic_id }) => topic_id === Math.floor(id / 10_000))
  const goods = topic && goodsById(topic.goods[Math.floor(id % 10_000 / 100)] ?? 0)
  const ware = goods && waresOf(goods)[id % 100 - 1]
  return ware && { topic: topic!, ware }
}

export const topicPrice = ({ percent }: Theme, ware: Ware) => tagPrice(ware, percent)

control('topic/end', 'Ends a themed sale in some minutes.', { topic_id: 1, minutes: 0 }, ({ topic_id, minutes }) => {
  const topic = shelf.topics.find(one => one.topic_id === topic_id) ?? refuse('There is no such topic.')
  topic.end_time = now() + minutes * 60 - (minutes ? 0 : 1)
})
