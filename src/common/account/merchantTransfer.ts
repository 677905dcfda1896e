import { hideLoading, showLoading } from '@/shell/overlays'
import { sendRequest } from '../request'
import { showToast } from '../toast'

/** Asks the shop to pay out a withdrawal or a reward to the member's platform account. Promises whether it does; otherwise he is told why. */
export async function merchantTransfer(transfer: { transfer_type: string, id: number }): Promise<boolean> {
  showLoading({ mask: true })
  const reply = await sendRequest({ url: '/wechatpay/api/transfer/transfer', data: transfer, async: false }).catch(() => undefined).finally(hideLoading)
  if (reply && reply.code !== 0) showToast({ title: reply.message })
  return reply?.code === 0
}
