/** Items that points can be exchanged for. */
import type { ExchangeType } from '@/types/pointExchange'
import { now, days } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { newCouponType } from '../coupon/couponTypes'
import { goodsById, wareById, waresOf, type Ware } from '../goods/catalogue'

export interface Terms {
  /** For one piece: points, and cents beside them. */
  point: number
  cents: number
}

export interface Item extends Terms {
  id: number
  exchange_id: number
  type: ExchangeType
  name: string
  image: string
  /** How many there were; -1 for no limit. */
  supply: number
  /** How many had been exchanged before the shop opened. */
  exchanged: number
  /** The most that one exchange takes; 0 for no limit. */
  max_buy: number
  stock_show: boolean
  /** Seconds. */
  create_time: number
  content: string
  goods_id: number
  /** SKUs at terms of their own. */
  dearer: Record<number, Terms>
  sendsFree: boolean
  coupon_type_id: number
  /** Cents in a red packet. */
  balance: number
}

const usual = {
  image: '', cents: 0, supply: -1, exchanged: 0, max_buy: 0, stock_show: true, content: '', goods_id: 0, dearer: {}, sendsFree: false, coupon_type_id: 0, balance: 0,
} satisfies Partial<Item>

type Listing = Partial<Item> & { name: string, point: number }

const goods: Listing[] = [
  { name: '刻字马克杯', goods_id: 151, point: 800, supply: 40, exchanged: 86, sendsFree: true },
  { name: '晚安熊毛绒公仔', goods_id: 103, point: 500, cents: 29_00, supply: 60, exchanged: 214, max_buy: 2, dearer: dearerFor([1033, 1036], { point: 900, cents: 49_00 }) },
  { name: '青柠气泡水 330 ml', goods_id: 122, point: 260, cents: 9_90, supply: 200, exchanged: 1307 },
  { name: '电竞馆双人包厢 3 小时', goods_id: 162, point: 1200, supply: 20, exchanged: 35, content: '<p>兑换后在订单中出示核销码，到西湖店使用。</p><p>周末与节假日请提前一天预约。</p>' },
  { name: '《峰境传说》点券卡', goods_id: 161, point: 300, cents: 19_90, exchanged: 540, max_buy: 3 },
  { name: '赛季纪念棒球帽', goods_id: 143, point: 450, supply: 0, exchanged: 300 },
  { name: '保温随行杯 500 ml', goods_id: 154, point: 1100, supply: 25, exchanged: 48 },
  { name: '手工黄油曲奇礼盒', goods_id: 123, point: 680, supply: 30, exchanged: 92, stock_show: false },
  { name: '团团猫抱枕', goods_id: 131, point: 350, cents: 15_00, supply: 45, exchanged: 166 },
  { name: '游伴俱乐部连帽卫衣', goods_id: 141, point: 1600, cents: 59_00, supply: 18, exchanged: 31 },
  { name: '《星海远航》设定集', goods_id: 134, point: 1500, cents: 20_00, supply: 8, exchanged: 12 },
  { name: '听见你 USB 桌面麦克风', goods_id: 109, point: 2600, cents: 39_00, supply: 10, exchanged: 7 },
  { name: '晴雨两用伞', goods_id: 155, point: 600, supply: 50, exchanged: 121, sendsFree: true },
]

const coupons = (): Listing[] => [
  { name: '10 元无门槛券', point: 300, exchanged: 912, coupon_type_id: couponFor({ coupon_name: '积分兑换券', off: 10_00 }) },
  { name: '满 99.50 减 20 元券', point: 400, supply: 300, exchanged: 655, coupon_type_id: couponFor({ coupon_name: '积分满减券', off: 20_00, at_least: 99_50 }) },
  {
    name: '全场 85 折券', point: 500, supply: 100, exchanged: 71,
    coupon_type_id: couponFor({ coupon_name: '积分折扣券', type: 'discount', off: 8.5, most: 50_00, at_least: 100_00 }),
  },
  {
    name: '玩偶手办 9 折券', point: 200, exchanged: 38,
    coupon_type_id: couponFor({ coupon_name: '玩偶手办 9 折', type: 'discount', off: 9, goods: [103, 131, 132, 133, 134], fixed_term: 0 }),
  },
]

const packets: Listing[] = [
  { name: '8.8 元余额红包', point: 880, balance: 8_80, exchanged: 402 },
  { name: '1 元余额红包', point: 120, balance: 1_00, supply: 500, exchanged: 1880, max_buy: 5 },
  { name: '58 元余额红包', point: 5200, balance: 58_00, supply: 5, exchanged: 3 },
]

const couponFor = (terms: Parameters<typeof newCouponType>[0]) => newCouponType({ ...terms, max_fetch: 0 }).coupon_type_id

function dearerFor(skus: number[], terms: Terms) {
  return Object.fromEntries(skus.map(sku_id => [sku_id, terms]))
}

const mall = remember(() => {
  const listings = [goods, coupons(), packets].flatMap((items, kind) => items.map(item => ({ ...item, type: kind + 1 as ExchangeType })))
  return {
    items: listings.map((item, place): Item =>
      ({ ...usual, id: place + 1, exchange_id: 501 + place, create_time: now() - days(place * 3), ...item })),
  }
})

export const waresFor = ({ goods_id }: Item): Ware[] => waresOf(goodsById(goods_id)!)

/** Items that can be exchanged now. Goods that are off the shelf can't. */
export const itemsOnOffer = () => mall.items.filter(item => item.type !== 1 || goodsById(item.goods_id)?.on_sale)

export const itemOf = (exchange_id: number) => mall.items.find(item => item.exchange_id === exchange_id) ?? refuse('该商品已下架')

/** The price of one piece of this SKU. */
export const termsFor = (item: Item, sku_id: number): Terms => item.dearer[sku_id] ?? item

export const wareFor = (item: Item, sku_id: number): Ware => {
  const ware = wareById(sku_id)
  return ware?.goods.goods_id === item.goods_id ? ware : waresFor(item)[0]!
}
