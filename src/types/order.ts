/** How far an order has come: its `order_status`. Goods are sent, a companion's order is taken by an escort. */
export const orderStatus = { unpaid: 0, paid: 1, sent: 3, taken: 6, completed: 10, closed: -1 } as const

export type OrderStatus = typeof orderStatus[keyof typeof orderStatus]
