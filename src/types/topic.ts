/** Themed sales: a banner, and goods at a price of their own for some days. */
import type { PageFields } from './api'
import type { ActivityFields, GoodsReply, PosterFields, SkuReply } from './goods'
import type { Flag, MoneyText } from './member'

export interface Topic {
  topic_id: number
  topic_name: string
  /** A picture, or empty. */
  topic_adv?: string
  /** Seconds. */
  start_time: number
  end_time: number
}

interface TopicGoods {
  /** The number that opens the goods' page. The endpoint behind that page calls it `topic_id`. */
  id: number
  sku_name: string
  /** Separated by commas, the main one first. */
  sku_image: string
  topic_price: MoneyText
  price: MoneyText
  market_price: MoneyText
  market_price_show: Flag
  sale_num: number
  sale_show: Flag
  unit: string
}

export interface TopicEndpoints {
  '/topic/api/topic/page': { asked: PageFields, answer: { list: Topic[], count?: number, page_count?: number } }
  '/topic/api/topicgoods/page': {
    asked: PageFields & { topic_id: number }
    answer: { list: TopicGoods[], count?: number, page_count?: number } & Pick<Topic, 'topic_name' | 'topic_adv'> & { bg_color: string }
  }
  /** `topic_id` is the `id` of a row. */
  '/topic/api/topicgoods/detail': { asked: { topic_id: number }, answer: { goods_sku_detail?: (GoodsReply & ActivityFields) | null } }
  '/topic/api/topicgoods/goodsSku': { asked: { goods_id: number, topic_id: number }, answer: SkuReply[] }
  '/topic/api/topicgoods/poster': { asked: PosterFields, answer: { path: string } }
}
