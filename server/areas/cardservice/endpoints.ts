/** Service cards: those on sale, those that members hold, and the goods that are sent from them. */
import type { MemberServiceCard, ServiceCardRecord, ServiceCardType } from '@/types/serviceCard'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { goodsOnSale, imageOf, nameOf, wareById } from '../goods/catalogue'
import { priceFor } from '../goods/prices'
import { firstWare, salesOf, stockOf } from '../goods/selling'
import type { Account } from '../member/members'
import { lineAt, type CheckoutForm } from '../ordercreate/basket'
import { openTill } from '../ordercreate/till'
import {
  allUsesOf, cardsOf, goodsOf, invalidReason, leftOf, ordersWith, poolOf, totalOf, usesOf, writeOffsOf, type CardItem, type MemberCard,
} from './memberCards'

const titles: Record<ServiceCardType, string> = { oncecard: '限次卡', timecard: '限时卡', commoncard: '通用卡' }

/** The first page has all cards, further pages none. */
shop.forAnyone('/cardservice/api/card/getcardlistbytype', form => {
  const cards = form.number('page') > 1 ? [] : goodsOnSale().filter(({ card }) => card)
  return Object.fromEntries(Object.entries(titles).flatMap(([type, title]) => {
    const card_list = cards.filter(({ card }) => card!.card_type === type).map(goods => ({
      goods_id: goods.goods_id, goods_name: goods.goods_name, goods_image: goods.images.join(),
      price: moneyText(priceFor(firstWare(goods))), sale_num: salesOf(goods),
    }))
    return card_list.length ? [[type, { title, card_list }]] : []
  }))
})

const classOf = ({ sku_id }: CardItem) => wareById(sku_id)!.goods.goods_class === 1 ? 1 : 4

function recordOf(card: MemberCard): MemberServiceCard {
  const { goods_name, images, introduction, content, card: terms } = goodsOf(card)
  const [total, reason] = [totalOf(card), invalidReason(card)]
  return {
    card_id: card.card_id, goods_name, goods_image: images[0] ?? '', introduction, goods_content: content, card_type: terms!.card_type,
    status: reason ? 0 : 1, invalid_reason: reason, end_time: card.end_time,
    total_num: Number.isFinite(total) ? total : 0, total_use_num: allUsesOf(card),
    card_item: card.items.map(item => {
      const ware = wareById(item.sku_id)!
      return {
        item_id: item.item_id, card_id: card.card_id, goods_id: ware.goods.goods_id, sku_name: nameOf(ware), sku_image: imageOf(ware),
        num: item.num, use_num: usesOf(item), stock: Math.max(0, stockOf(ware)), goods_class: classOf(item), expire_time: card.end_time,
        verify_code: item.code, barcode: `upload/barcode/${item.code}.png`, verify_code_data: { h5: { path: `upload/code/${item.code}.png` } },
      }
    }),
  }
}

shop.forMember('/cardservice/api/membercard/page', (form, member) => {
  const status = form.text('status')
  const found = cardsOf(member).reverse().map(recordOf).filter(card => ['', 'all', String(card.status)].includes(status))
  return pageOf(found, form)
})

const ownCard = (form: { number(name: 'card_id'): number }, member: Account) =>
  cardsOf(member).find(({ card_id }) => card_id === form.number('card_id')) ?? refuse('未获取到卡信息')

shop.forMember('/cardservice/api/membercard/detail', (form, member) => recordOf(ownCard(form, member)))

shop.forMember('/cardservice/api/membercard/records', (form, member): ServiceCardRecord[] => ownCard(form, member).items.flatMap(item => {
  const ware = wareById(item.sku_id)!
  const shown = { sku_image: imageOf(ware), sku_name: nameOf(ware) }
  return [
    ...ordersWith(item).map(({ order, uses }) => ({ ...shown, type: 'order' as const, order_id: order.order_id, num: uses, create_time: order.times[0]! })),
    ...writeOffsOf(item).map(({ time }) => ({ ...shown, type: 'verify' as const, order_id: 0, num: 1, create_time: time })),
  ]
}).sort((one, other) => other.create_time - one.create_time))

/** Sends goods of a service card to its member. The card pays for them, so the order costs nothing but its delivery. */
openTill('/cardservice', {
  plain: true,
  basketOf(form: CheckoutForm, member) {
    const card = cardsOf(member).find(({ card_id }) => card_id === form.number('member_card_id')) ?? refuse('未获取到卡信息')
    const wanted = Object.values(form.json('member_card_item')) as { item_id: unknown, num: unknown }[]
    const lines = wanted.map(({ item_id, num }) => ({
      item: card.items.find(item => item.item_id === Number(item_id) && classOf(item) === 1) ?? refuse('该项目不能提货'), num: Number(num),
    }))
    if (!lines.length || new Set(lines.map(({ item }) => item)).size < lines.length) refuse('请选择提货数量')
    return lines.map(({ item, num }) => {
      const ware = wareById(item.sku_id)!
      const shared = lines.filter(other => poolOf(other.item) === poolOf(item)).reduce((sum, other) => sum + other.num, 0)
      return { ...lineAt(priceFor(ware, member), ware, num, () => shared > leftOf(item) && refuse(invalidReason(card) || '卡内剩余次数不足')), card_item: item }
    })
  },
})
