/** Orders of the shop's own goods. */
import { imageOf, nameOf, type Ware } from '../goods/catalogue'
import { priceFor } from '../goods/prices'
import type { Account } from '../member/members'
import { newOrder, type Money, type Order } from './record'

const nothing: Money = { goods: 0, delivery: 0, promotion: 0, coupon: 0, point: 0, invoice: 0, invoice_delivery: 0, member_card: 0, cards: 0 }

/** An order at the buyer's own prices, sent to the buyer's address. */
export function newGoodsOrder(buyer: Account, items: { ware: Ware, num: number }[], buyer_message = ''): Order {
  const order = newOrder({
    member_id: buyer.member_id, buyer_message,
    lines: items.map(({ ware, num }) => ({
      goods_id: ware.goods.goods_id, sku_id: ware.sku.sku_id, goods_name: ware.goods.goods_name, sku_name: nameOf(ware), sku_image: imageOf(ware),
      price: priceFor(ware, buyer), num,
    })),
  })
  const isVirtual = items.every(({ ware }) => ware.goods.goods_class !== 1)
  return {
    ...order,
    purchase: {
      money: { ...nothing, goods: order.pay_money }, points: 0, coupon_id: 0, form: [],
      delivery: { name: isVirtual ? '' : 'express', title: isVirtual ? '' : '物流配送', store_id: 0, from: '', to: '' },
      receiver: { name: buyer.realname || buyer.nickname, mobile: buyer.mobile, full_address: buyer.full_address, address: buyer.address },
    },
  }
}
