/** One order, by its number or by the payment serial that a link names. */
import { usePage } from '@/shell/page'
import type { OrderAction } from '@/types/order'
import { readLink } from '../page/scene'
import { sendRequest } from '../request'
import { useEvaluateConfig } from './useEvaluateConfig'
import { useOrderActions } from './useOrderActions'
import { useOrderRecord } from './useOrderRecord'

export function useOrderDetail() {
  const { query } = usePage()
  const order_id = readLink(query).id('order_id')
  const merchant_trade_no = query.merchant_trade_no ?? ''

  const order = useOrderRecord<'/api/order/detail'>(
    () => sendRequest({ url: '/api/order/detail', data: { order_id, merchant_trade_no }, async: false }), '未获取到订单信息！', 1500)
  const operate = useOrderActions(() => void order.load())

  return { order, mayEvaluate: useEvaluateConfig(), operation: (action: OrderAction) => order.data && operate(action, order.data) }
}
