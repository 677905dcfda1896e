import { buyerCard } from '../member/levels'
import { shop } from '../../desk/shop'

shop.forAnyone('/supermember/api/membercard/firstcard', () => {
  const { level_id, level_name, charge_rule } = buyerCard
  return { level_id, level_name, charge_rule }
})
