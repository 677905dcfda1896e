import type { FenxiaoOrder } from '@/types/fenxiao'

/** The state of a commission, and the class that colours it. */
export const settlementOf = ({ is_refund, is_settlement }: FenxiaoOrder) => {
  if (is_refund === 1) return { name: '已退款', mark: '' }
  return is_settlement === 1 ? { name: '已结算', mark: 'settled' } : { name: '待结算', mark: 'coming' }
}
