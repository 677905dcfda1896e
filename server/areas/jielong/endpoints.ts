import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { waresOf } from '../goods/catalogue'
import { posterOf } from '../goods/posters'
import { listed } from '../goods/record'
import { firstWare } from '../goods/selling'
import { memberById } from '../member/members'
import { activityWith, buyersIn, goodsIn, priceIn, purchasesIn, statusOf } from './activities'
import { cartOf, rulesFor } from './carts'

shop.forAnyone('/jielong/api/Goods/jielongDetail', (form, visitor) => {
  const activity = activityWith(form.number('jielong_id'))
  const { jielong_id, jielong_name, desc, start_time, end_time } = activity
  const inCart = visitor ? cartOf(visitor, jielong_id) : []
  return {
    info: { jielong_name, desc, start_time, end_time, status: statusOf(activity) },
    list: goodsIn(activity).map(goods => {
      const ware = firstWare(goods)
      const buyers = [...new Set(purchasesIn(activity).filter(bought => bought.goods.includes(goods.goods_id)).map(({ member_id }) => member_id))]
      return {
        goods_id: goods.goods_id, sku_id: ware.sku.sku_id, goods_name: goods.goods_name, introduction: goods.introduction,
        goods_image: goods.images.join(),
        member_headimg: buyers.map(id => memberById(id)?.headimg ?? ''), member_num: buyers.length,
        discount_price: moneyText(priceIn(ware)), market_price: moneyText(goods.market || ware.sku.cents),
        goods_spec_format: listed(goods).goods_spec_format, ...rulesFor(ware, visitor),
        cart_num: inCart.filter(({ sku_id }) => waresOf(goods).some(({ sku }) => sku.sku_id === sku_id)).reduce((sum, { num }) => sum + num, 0),
      }
    }),
  }
})

shop.forAnyone('/jielong/api/Goods/jielongBuyPage', form => {
  const list = buyersIn(activityWith(form.number('jielong_id')))
  return { count: list.length, list }
})

shop.forAnyone('/jielong/api/goods/poster', form => {
  const [goods] = goodsIn(activityWith(Number(form.json('qrcode_param').jielong_id)))
  if (!goods) return refuse('海报生成失败')
  return { poster_path: posterOf(form, goods, priceIn(firstWare(goods))).path }
})
