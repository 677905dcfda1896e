import { Resvg } from '@resvg/resvg-js'
import { drawPoster } from '../../artwork/poster'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { site } from '../site/site'
import { keepPicture, pictureAt } from '../upload/pictures'
import { goodsById } from './catalogue'
import { priceFor } from './prices'
import { firstWare } from './selling'

/** What it shows is for everybody, so no member's own price stands on it. */
shop.forAnyone('/api/goods/poster', form => {
  const page = form.text('page')
  const { goods_id, source_member } = form.json('qrcode_param')
  const goods = goodsById(Number(goods_id))
  if (!goods || !/^(\/\w+)+$/.test(page)) refuse('海报生成失败')
  const { type, bytes } = pictureAt(goods.images[0] ?? 'upload/client/default_img/goods.png')
  const sharer = Number(source_member) ? `&source_member=${Number(source_member)}` : ''
  const poster = drawPoster({
    picture: `data:${type};base64,${Buffer.from(bytes).toString('base64')}`,
    title: goods.goods_name, price: moneyText(priceFor(firstWare(goods))), shop: site.site_name,
    link: `http://${form.host}/h5${page}?goods_id=${goods.goods_id}${sharer}`,
  })
  // Members save it among their photos, which take no drawings.
  return { path: keepPicture(new Resvg(poster).render().asPng()) }
})
