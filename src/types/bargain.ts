/** Prices that friends help to cut. */
import type { NoFields, PageFields } from './api'
import type { ActivityFields, GoodsReply, PosterFields } from './goods'
import type { Flag, MoneyText } from './member'

export interface BargainGoods {
  bargain_id: number
  goods_name: string
  sku_name: string
  /** Separated by commas, the main one first. */
  goods_image: string
  label_name: string
  price: MoneyText
  /** The lowest price that a cut can reach. */
  floor_price: MoneyText
  /** Members who have taken part. */
  join_num: number
  sale_num: number
  bargain_stock: number
}

/** A cut that the member has begun. */
export interface RunningCut extends Omit<BargainGoods, 'sale_num' | 'bargain_stock'> {
  launch_id: number
  curr_price: MoneyText
  /** In seconds. */
  end_time: number
}

/** 0 friends can still help, 1 has reached the lowest price, 2 ended above it. */
export type CutStatus = 0 | 1 | 2

interface Cut {
  launch_id: number
  status: CutStatus
  price: MoneyText
  curr_price: MoneyText
  floor_price: MoneyText
  /** Seconds. */
  end_time: number
  /** 0 before the goods are bought. */
  order_id: number
}

/** One cut, as any visitor of its page sees it. */
export interface LaunchInfo extends Cut {
  bargain_id?: number
  headimg: string
  nickname: string
  /** How many friends have helped. */
  curr_num: number
  /** `self`: the visitor has begun this cut. `cut`: the visitor has already helped with it. */
  self: boolean
  cut: boolean
  /** The amount that the owner of the cut took off by beginning it. */
  my_bargain_money: MoneyText
  /** 0 when its owner may buy before the floor is reached. */
  buy_type: number
}

export interface CutSuccess {
  headimg: string
  nickname: string
  /** Seconds. */
  end_time: number
  curr_price: MoneyText
}

export interface CutHelp {
  headimg: string
  nickname: string
  /** Seconds. */
  bargain_time: number
  money: MoneyText
}

/** A cut that the member has begun, as the list of their own cuts shows it. */
export interface OwnCut extends Cut {
  bargain_id: number
  /** 1 while the activity runs. */
  bargain_status: number
  /** Seconds. */
  start_time: number
  sku_image: string
  sku_name: string
  bargain_record?: { headimg: string }[]
}

/** Fields that a bargain's page gets beside the record of its goods. */
export interface BargainFields {
  /** 1 while the activity runs. */
  bargain_status: number
  /** Above 0 when beginning a cut takes something off at once, as the member's own help. */
  is_own: number
  browse_num: number
  share_num: number
  join_num: number
}

export interface BargainEndpoints {
  /** The first `num` goods, or with 0 those whose ids `id_arr` holds, joined by commas. */
  '/bargain/api/goods/lists': { asked: { num: number, id_arr?: string, is_exclude_bargaining: 0 | 1 }, answer: BargainGoods[] }
  '/bargain/api/goods/page': { asked: PageFields & { is_exclude_bargaining: Flag }, answer: { list: BargainGoods[], count?: number } }
  '/bargain/api/goods/bargainingList': { asked: NoFields, answer: RunningCut[] | null }
  /** Without a cut `launch_info` is null. */
  '/bargain/api/bargain/detail': {
    asked: { launch_id: number, bargain_id: number }
    answer: { goods_sku_detail?: GoodsReply & ActivityFields & BargainFields, launch_info?: LaunchInfo | null, launch_list: CutSuccess[] }
  }
  '/bargain/api/bargain/record': { asked: { page: number, id: number }, answer: { list: CutHelp[], count?: number, page_count: number } }
  '/bargain/api/bargain/launchPage': { asked: PageFields & { status: CutStatus | 'all' }, answer: { list: OwnCut[], count?: number } }
  /** Helps with a friend's cut. A second call changes nothing and gets the first one's answer. */
  '/bargain/api/bargain/bargain': { asked: { id: number }, answer: { bargain_money: MoneyText } }
  '/bargain/api/bargain/share': { asked: { bargain_id: number }, answer: null }
  '/bargain/api/goods/poster': { asked: PosterFields, answer: { path: string } }
}
