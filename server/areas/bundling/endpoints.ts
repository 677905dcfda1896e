import { packagesWith } from './packages'
import { shop } from '../../desk/shop'

shop.forAnyone('/bundling/api/bundling/lists', form => packagesWith(form.number('sku_id')))
