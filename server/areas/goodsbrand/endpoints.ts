import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { brands } from './brands'

shop.forAnyone('/api/goodsbrand/page', form => {
  const listed = brands.map(({ goods: _, ...brand }) => brand)
  const found = form.has('brand_id_arr')
    ? form.text('brand_id_arr').split(',').flatMap(id => listed.find(({ brand_id }) => String(brand_id) === id) ?? [])
    : listed
  return form.text('page_size') === '0' ? { list: found, count: found.length } : pageOf(found, form)
})
