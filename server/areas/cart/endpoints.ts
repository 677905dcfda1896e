import type { CartLine } from '@/types/cart'
import { ownOf } from '../member/members'
import { shop } from '../../desk/shop'
import { remember } from '../../desk/memory'
import { moneyText } from '../../desk/money'

interface Line { cart_id: number, member_id: number, goods_id: number, sku_id: number, num: number, cents: number }

const carts = remember(() => ({
  lines: [
    { cart_id: 1, member_id: 1001, goods_id: 101, sku_id: 1011, num: 1, cents: 129_00 },
    { cart_id: 2, member_id: 1001, goods_id: 101, sku_id: 1012, num: 2, cents: 139_00 },
    { cart_id: 3, member_id: 1001, goods_id: 104, sku_id: 1041, num: 1, cents: 36_80 },
  ] as Line[],
}))

shop.forMember('/api/cart/lists', (_, member): CartLine[] => ownOf(member, carts.lines)
  .map(({ cart_id, goods_id, sku_id, num, cents }) => ({ cart_id, goods_id, sku_id, num, discount_price: moneyText(cents) })))
