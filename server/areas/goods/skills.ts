/** Escorts as the category page lists them. */
import type { DisplayConfig, EscortGoodsItem } from '@/types/category'
import { days, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import type { Account } from '../member/members'
import { takenSince } from '../rank/taken'
import { skillsOnSale } from './catalogue'
import type { Goods } from './listing'
import { priceFor } from './prices'
import { listed } from './record'
import { firstWare, salesOf } from './selling'
import { moneyText } from '../../desk/money'

const display = remember(() => ({ config: { show_recent_orders: true, show_voice_preview: true, show_reward: true } as DisplayConfig }))

function itemOf(goods: Goods, visitor?: Account): EscortGoodsItem {
  const { goods_id, goods_name, goods_image, label_name, member_price, promotion_type, market_price, market_price_show } = listed(goods, visitor)
  return {
    goods_id, goods_name, goods_image, label_name, member_price, promotion_type, market_price, market_price_show,
    price: moneyText(priceFor(firstWare(goods), visitor)), goods_voice: goods.skill!.voice,
    receive_order_count_30d: takenSince(now() - days(30), goods.dailian_id).all,
  }
}

/** Measures that the list can be sorted by. Without one it keeps the shop's own order. */
const measures: Record<string, (goods: Goods) => number> = {
  sale_num: salesOf, discount_price: goods => priceFor(firstWare(goods)), create_time: ({ goods_id }) => goods_id,
}

shop.forAnyone('/api/goods/memberDlGoodsLists', (form, visitor) => {
  const category = form.number('category_id')
  const found = skillsOnSale().filter(({ skill }) => !category || skill!.categories.includes(category))
  const measure = measures[form.text('order')]
  if (measure) found.sort((one, other) => (measure(one) - measure(other)) * (form.text('sort') === 'desc' ? -1 : 1))
  return { ...pageOf(found.map(goods => itemOf(goods, visitor)), form), display_config: display.config }
})

control('escort/display', 'Sets what the category page shows of each escort.', { recent_orders: ['shown', 'hidden'], voice: ['shown', 'hidden'], tips: ['shown', 'hidden'] },
  ({ recent_orders, voice, tips }) => void (display.config = {
    show_recent_orders: recent_orders === 'shown', show_voice_preview: voice === 'shown', show_reward: tips === 'shown',
  }))
