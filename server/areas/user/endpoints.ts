import { shop } from '../../desk/shop'
import { auditors } from './auditors'

shop.forAnyone('/api/user/lists', () => auditors)
