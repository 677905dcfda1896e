import { packagesWith, packageWith, shown, waresIn } from './packages'
import { shop } from '../../desk/shop'
import { promotionKind } from '../order/promotions'
import { linesForOnePrice } from '../ordercreate/basket'
import { openTill } from '../ordercreate/till'

shop.forAnyone('/bundling/api/bundling/lists', form => packagesWith(form.number('sku_id')))

shop.forAnyone('/bundling/api/bundling/detail', form => shown(packageWith(form.number('bl_id'))))

openTill('/bundling', {
  basketOf(form) {
    const bought = packageWith(form.number('bl_id'))
    const num = form.number('num')
    return linesForOnePrice(bought.cents * num, waresIn(bought).map(ware => ({ ware, num })))
  },
  info: form => ({ bunding_info: { bl_name: packageWith(form.number('bl_id')).bl_name } }),
  enrol: form => ({ type: 'bundling', id: form.number('bl_id') }),
})

promotionKind('bundling', { name: '组合套餐' })
