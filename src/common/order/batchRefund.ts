/** Giving back several goods of an order takes three pages; the first leaves the order's lines to the second. */
import { getStorage, removeStorage, setStorage } from '@/shell/phone/storage'
import { refundStatus, type OrderGoods } from '@/types/order'
import { listOf } from '../values/json'

const KEY = 'refund_goods_data'

export const batchSteps = ['/pages_tool/order/refund_batch', '/pages_tool/order/refund_goods_select', '/pages_tool/order/refund_type_select'] as const

export const keepLines = (lines: OrderGoods[]) => setStorage(KEY, lines)
export const forgetLines = () => removeStorage(KEY)
/** Whether lines are stored. Once the application has been made there are none. */
export const hasLines = () => getStorage(KEY) !== ''
export const isRefundable = ({ refund_status }: OrderGoods) => refund_status === refundStatus.none
export const refundableLines = () => listOf(getStorage(KEY)).filter(isRefundable)
