import type { BlindboxPrizeRecord } from '@/types/blindbox'
import { handOver } from '../checkout/purchase'
import { redirectTo } from '../page/navigation'

/** Opens the page on which a member enters the address for a prize from a blind box. */
export function openPrizeDelivery({ sku_id, blindbox_goods_id, out_trade_no }: Pick<BlindboxPrizeRecord, 'sku_id' | 'blindbox_goods_id' | 'out_trade_no'>): void {
  handOver('blindOrderCreateData', { sku_id: String(sku_id), num: 1, blindbox_goods_id, out_trade_no })
  redirectTo('/pages_promotion/blindbox/fill_address')
}
