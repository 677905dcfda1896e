import { goodsById } from '../goods/catalogue'
import { forms } from './forms'
import { shop } from '../../desk/shop'

shop.forAnyone('/form/api/form/goodsform', form => forms[goodsById(form.number('goods_id'))?.form_id ?? 0] ?? [])
