/** Bundles: the member chooses a fixed number of goods, and pays one price for all of them. */
import type { BaleActivity } from '@/types/bale'
import { days, now } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { imageOf, nameOf, wareById } from '../goods/catalogue'
import { stockOf } from '../goods/selling'
import { promotionKind } from '../order/promotions'
import { chosenOf, linesForOnePrice } from '../ordercreate/basket'
import { openTill } from '../ordercreate/till'

/** None of the goods costs less alone than as part of a bundle. */
const offer = remember(() => ({
  activities: [
    { bale_id: 1, cents: 99_00, num: 3, skus: [1311, 1331, 1431, 1432, 1041, 1061, 1063, 1551], start_time: now(), end_time: now() + days(3) },
    { bale_id: 2, cents: 99_00, num: 2, skus: [1231, 1531, 1541, 1542, 1521, 1031], start_time: now() + days(1), end_time: now() + days(8) },
  ],
}))
type Activity = typeof offer.activities[number]

const activityWith = (id: number) => offer.activities.find(({ bale_id }) => bale_id === id) ?? refuse('活动不存在')

const statusOf = ({ start_time, end_time }: Activity) => end_time <= now() ? 2 : start_time <= now() ? 1 : 0

shop.forAnyone('/bale/api/bale/detail', (form): BaleActivity => {
  const activity = activityWith(form.number('bale_id'))
  return {
    price: moneyText(activity.cents), num: activity.num, status: statusOf(activity), end_time: activity.end_time, sku_ids: activity.skus.join(),
    sku_list: activity.skus.map(id => wareById(id)!).filter(({ goods }) => goods.on_sale).map(ware => ({
      goods_id: ware.goods.goods_id, sku_id: ware.sku.sku_id, goods_name: ware.goods.goods_name, sku_name: nameOf(ware), spec_name: ware.sku.values.join(' '),
      introduction: ware.goods.introduction, sku_image: imageOf(ware), price: moneyText(ware.sku.cents), stock: Math.max(0, stockOf(ware)),
    })),
  }
})

openTill('/bale', {
  basketOf(form) {
    const activity = activityWith(form.number('bale_id'))
    if (statusOf(activity) !== 1) refuse(statusOf(activity) ? '活动已结束' : '活动未开始')
    const items = chosenOf(activity.skus, form, 'sku_list_json')
    const count = items.reduce((sum, { num }) => sum + num, 0)
    if (!count || count % activity.num) refuse(`请选择${activity.num}件或其倍数的商品`)
    return linesForOnePrice(activity.cents * count / activity.num, items)
  },
  info(form) {
    const { cents, num } = activityWith(form.number('bale_id'))
    return { bale_info: { price: moneyText(cents), num } }
  },
  enrol: form => ({ type: 'bale', id: form.number('bale_id') }),
})

promotionKind('bale', { name: '打包一口价' })

control('bale/period', 'Lets a bundle begin and end in so many minutes; negative numbers lie in the past.', { bale_id: 1, begins: 0, ends: 60 }, ({ bale_id, begins, ends }) => {
  Object.assign(activityWith(bale_id), { start_time: now() + begins * 60, end_time: now() + ends * 60 })
})
