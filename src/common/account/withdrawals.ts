import { ref } from 'vue'
import { onShow } from '@/shell/page'
import type { MemberWithdraw } from '@/types/withdrawal'
import { ask } from '../request'

/** Tells which withdrawals have been approved and go to the member's platform account once he takes them. */
export function useTakeable() {
  /** The shop pays out to platform accounts. */
  const transfers = ref(false)
  onShow(async () => {
    if (await ask('/wechatpay/api/transfer/getWithdrawConfig', null, { quiet: true })) transfers.value = true
  })
  return ({ status, transfer_type_name }: MemberWithdraw) => transfers.value && Number(status) === 1 && transfer_type_name.includes('微信')
}
