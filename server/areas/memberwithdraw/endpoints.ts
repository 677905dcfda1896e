import { shop } from '../../desk/shop'

shop.forAnyone('/api/memberwithdraw/config', () => ({ is_use: 1 }))
