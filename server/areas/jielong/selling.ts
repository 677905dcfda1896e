/** The ordinary checkout sells chain orders too, from their own carts. */
import { wareById } from '../goods/catalogue'
import { promotionKind } from '../order/promotions'
import { cartIds, lineAt } from '../ordercreate/basket'
import type { Seller } from '../ordercreate/checkouts'
import { refuse } from '../../desk/refusal'
import { activityWith, priceIn, statusOf } from './activities'
import { cartOf, mustBeAllowed, takeFromCart } from './carts'

export const chainSeller: Seller = {
  basketOf(form, member) {
    const activity = activityWith(form.number('jielong_id'))
    const status = statusOf(activity)
    if (status !== 1) refuse({ 0: '活动未开始', 2: '活动已结束', 3: '活动已关闭' }[status])
    const ids = cartIds(form)
    const lines = cartOf(member, activity.jielong_id).filter(({ cart_id }) => ids.includes(cart_id))
    if (!lines.length) refuse('购物车中没有要结算的商品')
    return lines.map(({ sku_id, num }) => {
      const ware = wareById(sku_id)!
      return lineAt(priceIn(ware), ware, num, () => mustBeAllowed(activity, ware, num, member))
    })
  },
  enrol(form, member) {
    takeFromCart(cartIds(form), member)
    return { type: 'jielong', id: form.number('jielong_id') }
  },
}

promotionKind('jielong', { name: '社群接龙' })
