import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { brands } from './brands'

shop.forAnyone('/api/goodsbrand/page', form => {
  const chosen = form.text('brand_id_arr').split(',').filter(Boolean).map(Number)
  const found = brands.filter(({ brand_id }) => !chosen.length || chosen.includes(brand_id)).map(({ goods: _, ...brand }) => brand)
  return form.text('page_size') === '0' ? { list: found, count: found.length } : pageOf(found, form)
})
