import { img } from '../images'
import { askEarly } from '../firstQuestion'

/** A friend's link to a goods: the page's own question, as `detailKinds` puts it. */
export const expectGoods = ({ sku_id, goods_id }: Readonly<Record<string, string>>) =>
  askEarly('/api/goodssku/detail', { sku_id: Number(sku_id) || 0, goods_id: Number(goods_id) || 0 }, ({ goods_sku_detail: goods }) =>
    img(goods!.goods_spec_format ? goods!.goods_image : goods!.sku_images, { size: 'big' }))
