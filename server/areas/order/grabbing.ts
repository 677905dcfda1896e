/** The hall where escorts find orders, and the orders that they have taken there. */
import type { Path } from '@/types/endpoints'
import type { OrderCategory } from '@/types/escortOrder'
import { completeOrder, listed, openOrdersFor, ordersTakenBy, takeOrder, type CompanionOrder } from './companionOrders'
import type { Form } from '../../desk/form'
import { games } from '../goodscategory/games'
import type { Account } from '../member/members'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop, type Handler } from '../../desk/shop'

function forEscort<P extends Path>(path: P, handler: Handler<P, Account>) {
  shop.forMember(path, (form, member) => member.member_type === 1 ? handler(form, member) : refuse('仅陪玩师可用'))
}

/** The tabs of the escorts' pages. */
const tabs: Record<string, (escort: Account) => CompanionOrder[]> = {
  paid: openOrdersFor,
  received: escort => ordersTakenBy(escort).filter(({ completed }) => !completed),
  complete: escort => ordersTakenBy(escort).filter(({ completed }) => completed),
  all: ordersTakenBy,
}

const ordersIn = (tab: string, escort: Account) => tabs[tab]?.(escort) ?? []

function page(tab: string, form: Form, escort: Account) {
  const game = form.number('category_id')
  return pageOf(ordersIn(tab, escort).filter(({ category_id }) => !game || category_id === game).map(listed), form)
}

forEscort('/api/order/canReceiveLists', (form, escort) => page('paid', form, escort))

forEscort('/api/order/receiveLists', (form, escort) => page(form.text('order_status'), form, escort))

forEscort('/api/order/receiveCategorys', (form, escort): OrderCategory[] => {
  const orders = ordersIn(form.text('order_status'), escort)
  return games.map(({ category_id, category_name }) =>
    ({ category_id, category_name, num: orders.filter(order => order.category_id === category_id).length }))
})

forEscort('/api/order/receive', (form, escort) => takeOrder(form.number('order_id'), escort))

forEscort('/api/order/completeReceive', (form, escort) => completeOrder(form.number('order_id'), escort))
