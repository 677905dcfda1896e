/** Goods that the shop recommends below a page's own content, and the look of their cards. */
import type { GoodsCardConfig } from '@/types/goods'
import { goodsOnSale } from '../goods/catalogue'
import type { Goods } from '../goods/listing'
import { salesOf } from '../goods/selling'

export const card: GoodsCardConfig = {
  control: true, style: 'button', theme: 'default', text: '购买', textColor: '#FFFFFF', bgColor: '#FF6A00', fontWeight: false, padding: 0,
  cartEvent: 'detail', nameLineMode: 'multiple',
}

interface Recommendation {
  title: string
  wants?: (goods: Goods) => boolean
}

/** Recommendations by the page that asks for them. */
const pages: Record<string, Recommendation> = {
  goods_detail: { title: '看了又看' },
  cart: { title: '顺手带一件', wants: ({ goods_class }) => goods_class === 1 },
  pay: { title: '大家还买了' },
  super_member: { title: '会员专享价', wants: ({ for_members }) => for_members },
}

export function recommendedFor(page: string) {
  const { title, wants = () => true }: Recommendation = Object.hasOwn(pages, page) ? pages[page]! : { title: '猜你喜欢' }
  return { config: { ...card, title }, goods: goodsOnSale().filter(wants).sort((one, other) => salesOf(other) - salesOf(one)) }
}
