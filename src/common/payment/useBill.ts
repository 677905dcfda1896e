/** The bill that a member is about to pay, as the shop has answered it last. */
import { shallowRef } from 'vue'
import type { PayInfo } from '@/types/payment'
import { ask } from '../ask'
import { useStage } from '../useStage'
import { toCents } from '../values/cents'
import type { Payable } from './attempts'
import { loadBill } from './bill'

export function useBill() {
  const payInfo = shallowRef<PayInfo>()
  const questions = useStage()

  /** Promises the bill of a serial: null if the shop has none, undefined if it can't be asked or another one is wanted by now. */
  const load = (out_trade_no: string) => questions.begin(async still => {
    const reply = await still(ask('/api/pay/info', { out_trade_no }))
    return reply.outcome === 'lost' ? undefined : reply.data ? payInfo.value = reply.data : null
  })

  return {
    payInfo, load,
    /** Promises the bill of an earlier payment, which may be the one at hand. */
    async billOf(attempt: Payable): Promise<PayInfo | undefined> {
      return payInfo.value?.out_trade_no === attempt.out_trade_no ? payInfo.value : loadBill(attempt)
    },
    /** Gives a bill another serial, since the platform takes one amount a serial. Promises the bill if it still costs the same. */
    async changeSerial({ out_trade_no, pay_money }: PayInfo): Promise<PayInfo | undefined> {
      const { data: serial } = await ask('/api/pay/resetpay', { out_trade_no })
      const next = serial && await load(serial)
      return next && toCents(next.pay_money) === toCents(pay_money) ? next : undefined
    },
  }
}
