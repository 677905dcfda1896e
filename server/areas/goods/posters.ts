import { Resvg } from '@resvg/resvg-js'
import type { PosterFields } from '@/types/goods'
import { drawPoster } from '../../artwork/poster'
import type { Form } from '../../desk/form'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { site } from '../site/site'
import { keepPicture, pictureAt } from '../upload/pictures'
import { goodsById } from './catalogue'
import type { Goods } from './listing'
import { priceFor } from './prices'
import { firstWare } from './selling'

/** A goods with a price, and a code that leads to the page that is asked for. Pages know what they show by numbers. */
export function posterOf(form: Form<PosterFields>, goods: Goods, cents: number): { path: string } {
  const page = form.text('page')
  if (!/^(\/\w+)+$/.test(page)) refuse('海报生成失败')
  const query = Object.entries(form.json('qrcode_param')).filter(([name, id]) => /^\w+$/.test(name) && Number(id) > 0)
  const { type, bytes } = pictureAt(goods.images[0] ?? 'upload/client/default_img/goods.png')
  const poster = drawPoster({
    picture: `data:${type};base64,${Buffer.from(bytes).toString('base64')}`,
    title: goods.goods_name, price: moneyText(cents), shop: site.site_name,
    link: `http://${form.host}/h5${page}?${query.map(([name, id]) => `${name}=${Number(id)}`).join('&')}`,
  })
  // Members save it among their photos, which take no drawings.
  return { path: keepPicture(new Resvg(poster).render().asPng()) }
}

/** What it shows is for everybody, so no member's own price stands on it. */
shop.forAnyone('/api/goods/poster', form => {
  const goods = goodsById(Number(form.json('qrcode_param').goods_id)) ?? refuse('海报生成失败')
  return posterOf(form, goods, priceFor(firstWare(goods)))
})
