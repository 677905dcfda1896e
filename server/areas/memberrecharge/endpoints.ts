import { shop } from '../../desk/shop'

shop.forAnyone('/memberrecharge/api/memberrecharge/config', () => ({ is_use: 1 }))
