/** How money leaves the shop for a member's own accounts. */
import { ref } from 'vue'
import { hideLoading, showLoading } from '@/shell/screen/overlays'
import { onShow } from '@/shell/page'
import type { BankAccount, MemberWithdraw } from '@/types/withdrawal'
import { ask, onlyZero, tellWhy, type Reply } from '../ask'

/** The kinds of account that the shop pays out to: for "member" those for a member's own cash, for any other type those for commission. */
export const transferTypes = async (type: string) => (await ask(type === 'member' ? '/api/memberwithdraw/transferType' : '/fenxiao/api/withdraw/transferType')).data

/** Loads the account that withdrawals go to by default. If the shop refuses, the member has none. */
export async function defaultAccount(): Promise<Reply<BankAccount | null>> {
  const reply = await ask('/api/memberbankaccount/defaultinfo')
  return reply.outcome === 'refused' && !reply.told ? { outcome: 'accepted', code: 0, message: '', data: null } : reply
}

/** Tells which withdrawals are approved and wait until the member takes them to their platform account. */
export function useTakeable() {
  /** Whether the shop can pay out to accounts that members have with the payment platform. */
  const transfers = ref(false)
  onShow(async () => {
    if ((await ask('/wechatpay/api/transfer/getWithdrawConfig', 'twice')).data) transfers.value = true
  })
  return ({ status, transfer_type_name }: MemberWithdraw) => transfers.value && status === 1 && transfer_type_name.includes('微信')
}

/** Asks the shop to pay out a withdrawal or a reward to the member's platform account. Promises whether it does; if not, tells why. */
export async function merchantTransfer(transfer: { transfer_type: string, id: number }): Promise<boolean> {
  showLoading({ mask: true })
  const reply = await ask('/wechatpay/api/transfer/transfer', transfer).then(onlyZero).finally(hideLoading)
  if (reply.outcome === 'refused') tellWhy(reply)
  return reply.outcome === 'accepted'
}
