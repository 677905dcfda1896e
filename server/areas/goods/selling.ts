/** What members may buy, and who has bought what. */
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { accountNamed, type Account } from '../member/members'
import { goodsOnSale, wareById, type Ware } from './catalogue'
import type { Goods } from './listing'

interface Purchase {
  goods_id: number
  num: number
  member_id: number
  /** As the buyer was called then. */
  nickname: string
  headimg: string
}

/** Who comes often, but never logs in here. */
const regulars = ['晚风吹过夏', '今天也要早睡', '糖炒栗子', '山野来信', '拾光者', '阿肆同学', '橘子汽水', '不吃香菜', '南巷有猫', '半糖去冰', '青柠不酸']

const book = remember(() => ({ purchases: demoPurchases() }))

export const boughtBy = ({ member_id }: Account, { goods_id }: Goods) => book.purchases
  .filter(purchase => purchase.member_id === member_id && purchase.goods_id === goods_id)
  .reduce((sum, { num }) => sum + num, 0)

export const latestPurchases = (goodsId: number) => book.purchases.filter(({ goods_id }) => goods_id === goodsId).slice(-8).reverse()

/** Turns down a purchase that this member can't make; what lies in his cart already counts too. */
export function mustBeAvailable({ goods, sku }: Ware, num: number, member: Account, inCart = { ofSku: 0, ofGoods: 0 }) {
  const { unit, min_buy, max_buy, limit_type } = goods
  if (!goods.on_sale) refuse('该商品已下架')
  if (!Number.isInteger(num) || num <= 0) refuse('购买数量有误')
  if (sku.stock === 0) refuse('商品已售罄')
  if (num + inCart.ofSku > sku.stock) refuse('库存不足')
  if (num + inCart.ofSku < min_buy) refuse(`该商品${min_buy}${unit}起售`)
  const wanted = num + inCart.ofGoods
  if (max_buy && limit_type === 1 && wanted > max_buy) refuse(`该商品每次最多购买${max_buy}${unit}`)
  const bought = boughtBy(member, goods)
  if (max_buy && limit_type === 2 && wanted + bought > max_buy) {
    refuse(`该商品每人限购${max_buy}${unit}${bought ? `，您已购买了${bought}${unit}` : ''}`)
  }
}

export function sell(ware: Ware, num: number, member: Account) {
  mustBeAvailable(ware, num, member)
  const { member_id, nickname, headimg } = member
  ware.sku.stock -= num
  ware.goods.sale_num += num
  book.purchases.push({ goods_id: ware.goods.goods_id, num, member_id, nickname, headimg })
}

function demoPurchases(): Purchase[] {
  const byRegulars = goodsOnSale().flatMap(({ goods_id }) => [0, 1, 2, 3, 4].map(turn => {
    const nickname = regulars[(goods_id + turn * 3) % regulars.length]!
    return { goods_id, num: 1, member_id: 0, nickname, headimg: `upload/avatar/${nickname}.jpg` }
  }))
  const user = { num: 1, member_id: 1001, nickname: '小满不加班', headimg: 'upload/avatar/xiaoman.jpg' }
  return [...byRegulars, { goods_id: 108, ...user }, { goods_id: 132, ...user }]
}

control('goods/sell', 'A member has bought a goods.', { account: 'user', sku_id: 1011, num: 1 }, ({ account, sku_id, num }) =>
  sell(wareById(sku_id) ?? refuse(`There is no SKU ${sku_id}.`), num, accountNamed(account)))
