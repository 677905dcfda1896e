/** One order, by its number or by the payment serial that a link names. */
import { usePage } from '@/shell/page'
import type { OrderAction } from '@/types/order'
import { readLink } from '../page/scene'
import type { PaymentPopup } from '../payment/paymentPopup'
import { ask } from '../ask'
import { useEvaluateConfig } from './useEvaluateConfig'
import { useOrderActions } from './useOrderActions'
import { useOrderRecord } from './useOrderRecord'

export function useOrderDetail(url: '/api/order/detail' | '/api/publish/detail', choosePaymentPopup: PaymentPopup) {
  const { query } = usePage()
  const order_id = readLink(query).id('order_id')
  const merchant_trade_no = query.merchant_trade_no ?? ''

  const order = useOrderRecord<typeof url>(() => ask(url, { order_id, merchant_trade_no }), '未获取到订单信息！', {
    wait: 1500, route: () => `/pages_tool/order/detail?order_id=${order_id}&merchant_trade_no=${merchant_trade_no}`,
  })
  const operate = useOrderActions(() => void order.load(), choosePaymentPopup)

  return { order, mayEvaluate: useEvaluateConfig(), operation: (action: OrderAction) => order.data && operate(action, order.data) }
}
