/** What the shop offers under a page's own content, and how its cards look there. */
import type { GoodsCardConfig } from '@/types/goods'
import { goodsOnSale } from '../goods/catalogue'
import type { Goods } from '../goods/listing'
import { salesOf } from '../goods/selling'

const button: GoodsCardConfig = {
  control: true, style: 'button', theme: 'default', text: '购买', textColor: '#FFFFFF', bgColor: '#FF6A00', fontWeight: false, padding: 0,
  cartEvent: 'detail', nameLineMode: 'multiple',
}
/** A tap puts the goods into the cart at once. */
const quick = { ...button, style: 'icon-add', cartEvent: 'cart' }

interface Recommendation {
  config: GoodsCardConfig & { title: string }
  wants?: (goods: Goods) => boolean
}

/** By the page that asks. */
const pages: Record<string, Recommendation> = {
  goods_detail: { config: { ...quick, title: '看了又看' } },
  cart: { config: { ...quick, title: '顺手带一件' }, wants: ({ goods_class }) => goods_class === 1 },
  pay: { config: { ...button, title: '大家还买了' } },
  order_detail: { config: { ...button, title: '再来一单' } },
  super_member: { config: { ...button, title: '会员专享价' }, wants: ({ for_members }) => for_members },
}

const others: Recommendation = { config: { ...button, title: '猜你喜欢' } }

export function recommendedFor(page: string) {
  const { config, wants = () => true } = Object.hasOwn(pages, page) ? pages[page]! : others
  return { config, goods: goodsOnSale().filter(wants).sort((one, other) => salesOf(other) - salesOf(one)) }
}
