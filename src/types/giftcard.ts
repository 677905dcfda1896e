/** Gift cards, which carry money or goods: on sale, in a member's hands, and on their way to a friend. */
import type { PageFields } from './api'
import type { CalculateData, CheckoutFields, PaymentData } from './checkout'
import type { PosterFields } from './goods'
import type { Flag, MoneyText } from './member'

/** Money for the member's balance, or goods. */
export type CardRight = 'balance' | 'goods'

/** The description of a card, on sale and afterwards. */
interface CardFace {
  card_name: string
  /** Image paths, joined by commas; the first is its face. */
  card_cover: string
  card_right_type: CardRight
  /** The value of a stored-value card, whatever its price. */
  balance: MoneyText
  /** A goods card holds fixed goods, or lets its holder pick `card_right_goods_count` pieces of them. */
  card_right_goods_type: 'item' | 'all'
  card_right_goods_count: number
  /** Terms of use in rich text; the general ones count where a card has none of its own. */
  instruction: string
  giftcard_desc: string
}

/** A card on sale. */
export interface Giftcard extends CardFace {
  giftcard_id: number
  card_price: MoneyText
  /** The faces that its buyer can choose from. */
  media_list?: CardMedia[]
  /** `goods_num` counts only where the goods are fixed. */
  goods_list?: { sku_info?: { sku_name: string, sku_image: string }, goods_num: number }[]
  /** Rich text; may be empty. */
  desc: string
}

export interface CardMedia {
  media_id: number
  media_path: string
}

export interface GiftcardCategory {
  category_name: string
  /** The colour of its heading. */
  font_color: string
  giftcard_list?: Giftcard[]
}

export type CardStatus = 'to_use' | 'used' | 'expire'

/** A card that a member has, or had. */
export interface MemberGiftcard extends CardFace {
  member_card_id: number
  /** `total_num` is the fixed number; 0 where the holder picks. */
  card_goods_list: { id: number, sku_id: number, sku_name: string, sku_image: string, total_num: number }[]
  status: CardStatus
  /** Seconds; 0 never ends. */
  valid_time: number
  /** Whether it may be given away. */
  is_allow_transfer: Flag
  /** 1 once a friend has taken it. From then on it belongs to the friend. */
  is_transfer: Flag
  /** The member who gave it; 0 and empty if nobody did. */
  from_member_id: number
  from_member_nickname: string
  /** The order that it was redeemed in; 0 for none. */
  use_order_id: number
  /** The blessing that it was given with, and the friend who has taken it. */
  blessing: string
  to_member_nickname: string
  to_member_headimg?: string
}

/** A purchase of gift cards. */
export interface GiftcardOrder {
  order_id: number
  order_no: string
  out_trade_no: string
  /** The card's name. */
  order_name: string
  order_status: 'topay' | 'complete' | 'close'
  order_status_name: string
  card_right_type: CardRight
  /** The chosen face; may be empty. */
  card_cover: string
  /** For one card; the sums below are for all `num`. */
  card_price: MoneyText
  num: number
  goods_money: MoneyText
  order_money: MoneyText
  pay_money: MoneyText
  buyer_message: string
  /** Seconds. */
  create_time: number
  giftcard_info?: Pick<Giftcard, 'card_right_type'>
}

/** A purchase and its sums before there is an order. */
export interface GiftcardPurchase {
  /** Makes one order, however often it is sent. */
  order_key?: string
  card_right_type: CardRight
  /** The chosen face; may be empty. */
  card_cover: string
  order_name: string
  /** For one card. */
  item_money: MoneyText
  num: number
  buyer_message: string
  pay_money: MoneyText
  giftcard_info?: Pick<Giftcard, 'card_right_type'>
}

/** A gift card as the friend sees it who may take it. */
export interface GiftcardTransfer {
  card_name: string
  card_cover: string
  blessing: string
  /** The member who gives it. */
  member_nickname: string
  member_headimg: string
  /** 1 when the visitor is the giver. */
  is_self: Flag
  /** 1 once somebody has taken it. */
  is_transfer: Flag
}

interface OwnCard {
  member_card_id: number
}

interface GiftNumber {
  no: string
}

interface Paged<Item> {
  list: Item[]
  count?: number
  page_count?: number
}

export interface GiftcardEndpoints {
  '/giftcard/api/giftcard/giftcardlistbycategory': { answer: GiftcardCategory[] }
  '/giftcard/api/giftcard/detail': { asked: { giftcard_id: number }, answer: Giftcard }
  /** Also the first request of a checkout. */
  '/giftcard/api/ordercreate/calculate': { asked: CheckoutFields, answer: GiftcardPurchase }
  /** Answers the serial of the order's bill. */
  '/giftcard/api/ordercreate/create': { asked: CheckoutFields, answer: string }
  '/giftcard/api/order/lists': { asked: PageFields & { order_status: GiftcardOrder['order_status'] | 'all' }, answer: Paged<GiftcardOrder> }
  /** `card_list` holds those cards of the order that still belong to the buyer. */
  '/giftcard/api/order/detail': { asked: { order_id: number }, answer: GiftcardOrder & { card_list?: OwnCard[] } }
  '/giftcard/api/order/close': { asked: { order_id: number }, answer: null }
  '/giftcard/api/membercard/lists': {
    asked: PageFields & {
      status: CardStatus | 'all'
      /** 1 for cards that friends have taken, 0 for the others. */
      is_transfer?: Flag
      /** Only the cards of one purchase; 0 for all. */
      order_id?: number
      /** Only cards that friends have given to the member. */
      source?: 'gift'
      /** The cards that were given away last come first. */
      order?: 'transfer_time'
    }
    answer: Paged<MemberGiftcard>
  }
  '/giftcard/api/membercard/detail': { asked: OwnCard, answer: MemberGiftcard }
  /** Offers the card to a friend. Answers the number by which the friend can take it, a new one each time. */
  '/giftcard/api/membercard/blessing': { asked: OwnCard & { blessing: string }, answer: string }
  '/giftcard/api/membercard/poster': { asked: PosterFields, answer: { path: string } }
  '/giftcard/api/transfer/blessingdetail': { asked: GiftNumber, answer: GiftcardTransfer }
  /** Takes the card. */
  '/giftcard/api/transfer/transfer': { asked: GiftNumber, answer: null }
  /** Puts a stored-value card's money onto the balance. */
  '/giftcard/api/carduse/balanceuse': { asked: OwnCard, answer: null }
  /** Answers the `member_card_id` of the new card; null for a wrong number or password. */
  '/giftcard/api/activate/activate': { asked: { card_no: string, card_cdk: string }, answer: number | null }
  /** The checkout that redeems a goods card. */
  '/giftcard/api/giftcardordercreate/payment': {
    asked: CheckoutFields
    answer: Omit<PaymentData, 'modules' | 'available_store_ids'> & Partial<Pick<PaymentData, 'modules' | 'available_store_ids'>>
  }
  '/giftcard/api/giftcardordercreate/calculate': { asked: CheckoutFields, answer: Partial<CalculateData> & Pick<CalculateData, 'pay_money'> }
  '/giftcard/api/giftcardordercreate/create': { asked: CheckoutFields, answer: string }
}
