/*
 * Exposes the packages, the ordering and the paid recharges of ./packages over HTTP. Ordering
 * returns the serial of a bill, and the balance changes only once that bill is settled.
 */
import { pageOf } from '../../desk/paging'
import { shop } from '../../desk/shop'
import { orderRecharge, ordersOf, packagesFor } from './packages'

shop.forAnyone('/memberrecharge/api/memberrecharge/config', () => ({ is_use: 1 }))

shop.forAnyone('/memberrecharge/api/memberrecharge/page', form => pageOf(packagesFor(false), form))
shop.forMember('/memberrecharge/api/memberrecharge/deposit', form => pageOf(packagesFor(true), form))

shop.forMember('/memberrecharge/api/ordercreate/create', (form, member) =>
  orderRecharge(member, form.number('recharge_id'), form.text('recharge_platform')))

shop.forMember('/memberrecharge/api/order/page', (form, member) => pageOf(ordersOf(member), form))
