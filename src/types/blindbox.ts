/** Closed boxes: a member pays for one of them without knowing what is in it. */
import type { PageFields } from './api'
import type { CalculateData, CheckoutFields, PaymentData } from './checkout'
import type { Flag, MoneyText } from './member'

/** A prize that may be in a box. */
export interface BlindboxPrize {
  goods_id: number
  goods_name: string
  /** Separated by commas, the main one first. */
  goods_image: string
  price: MoneyText
}

/** An activity as lists show it. */
export interface BlindboxItem {
  blindbox_id: number
  blindbox_name: string
  /** May be empty. */
  blindbox_images: string
  price: MoneyText
}

/** Times are in seconds. */
export interface BlindboxInfo extends BlindboxItem {
  /** The price for a newcomer; "0.00" where newcomers pay the usual price. */
  new_price: MoneyText
  /** 0 for a newcomer. */
  is_new: Flag
  /** Boxes that are left. */
  blindbox_inventory: number
  start_time: number
  end_time: number
  remark: string
  /** 1 where balances may pay. */
  is_balance: Flag
  /** Missing for a guest. */
  member_info?: { balance_total: MoneyText }
  /** All prizes, or only the asked page of them. */
  goods_list?: BlindboxPrize[]
}

/** A box in the cabinet; its `status` is 1 once it is sold. */
export interface BlindboxGoods {
  id: number
  status: Flag
}

/** The prize of a box that has been paid for. */
export interface OpenedBox {
  blindbox_id: number
  blindbox_goods_id: number
  sku_id: number
  /** May be empty. */
  sku_image?: string
  sku_name: string
  /** The value of the prize. */
  price: MoneyText
}

/** An activity with its progress, and the number of boxes that this member has bought. */
export interface OwnBlindbox extends BlindboxItem {
  end_time: number
  /** 1 runs, 2 has ended, -1 was closed. */
  blindbox_status: 1 | 2 | -1
  /** All boxes, and those that are left. */
  blindbox_count: number
  blindbox_inventory: number
  buy_num: number
}

export interface BlindboxPrizeRecord {
  blindbox_goods_id: number
  sku_id: number
  sku_name: string
  /** May be empty. */
  sku_image: string
  create_time: number
  /** 1 once its owner has had it sent, by the order `order_id`. */
  is_dispatch: Flag
  order_id?: number
  /** The serial of the bill by which the box was paid. */
  out_trade_no: string
}

/** A member who has opened a box, and the prize. */
export interface BoxBuyer {
  headimg: string
  nickname: string
  create_time: number
  sku_name: string
}

export interface BlindboxEndpoints {
  '/blindbox/api/goods/categoryList': { answer: { category_id: number, category_name: string }[] }
  /** 0 asks for all categories. */
  '/blindbox/api/goods/page': { asked: PageFields & { category_id: number }, answer: { list: BlindboxItem[], count?: number } }
  '/blindbox/api/goods/info': { asked: PageFields & { blindbox_id: number }, answer: BlindboxInfo | null }
  '/blindbox/api/goods/boxPage': { asked: { blindbox_id: number, page: number }, answer: { list: BlindboxGoods[], page_count: number } }
  /** `price` is the price that the member saw. Answers the serial of the bill, which is already settled if nothing is left to pay. */
  '/blindbox/api/order/createOrder': {
    asked: { blindbox_id: number, blindbox_goods_id: number, is_balance: Flag, price: number }
    answer: string
  }
  '/blindbox/api/order/boxDetail': { asked: { out_trade_no: string }, answer: OpenedBox }
  /** `status` 1 asks for running activities, 2 for those that have ended. */
  '/blindbox/api/blindbox/myblindbox': { asked: PageFields & { status: '' | '1' | '2' }, answer: { list: OwnBlindbox[], count?: number } }
  '/blindbox/api/blindbox/blindboxInfo': { asked: { blindbox_id: number }, answer: OwnBlindbox }
  /** `diff` 1 asks for the member's own prizes, 2 for those of all members. */
  '/blindbox/api/blindbox/box': {
    asked: PageFields & { blindbox_id: number, diff: '1' | '2' }
    answer: { list: (BlindboxPrizeRecord | BoxBuyer)[], count?: number }
  }
  /** The checkout that sends a prize. It costs nothing. */
  '/blindbox/api/order/payment': { asked: CheckoutFields, answer: PaymentData }
  '/blindbox/api/order/calculate': { asked: CheckoutFields, answer: CalculateData }
  '/blindbox/api/order/create': { asked: CheckoutFields, answer: string }
}
