import type { CouponRefusal } from '@/types/coupon'
import { sendRequest } from '../request'
import { useBusy } from '../useBusy'

export interface CouponReceipt {
  /** He has got one now. */
  received: boolean
  /** He holds one of this kind, from now or from before. */
  held: boolean
  /** Why he got none. */
  refusal: CouponRefusal | ''
  message: string
}

/** The button means something else once the coupon is there: the second of two quick taps was still for the first. */
const SECOND_TAP = 400

/** Takes a coupon for the member, one at a time. Gives nothing while another is under way, or without an answer. */
export function useCouponReceive() {
  const { busy, once } = useBusy()

  async function ask(coupon_type_id: number): Promise<CouponReceipt> {
    const { code, data, message } = await sendRequest({ url: '/coupon/api/coupon/receive', data: { coupon_type_id, get_type: 2 }, async: false })
    return { received: code >= 0, held: code >= 0 || Number(data?.is_exist) === 1, refusal: data?.type ?? '', message }
  }

  const receive = (coupon_type_id: number) => new Promise<CouponReceipt | undefined>(resolve => {
    void once(async () => {
      resolve(await ask(coupon_type_id))
      await new Promise(done => setTimeout(done, SECOND_TAP))
    }).then(() => resolve(undefined), () => resolve(undefined))
  })
  return { busy, receive }
}
