/** A member's consent to an order or a payment: only a tap gives it, and without it nothing is ordered and no money asked for. */
import { onScopeDispose, watch } from 'vue'
import { usePage } from '@/shell/page'
import type { Answer, Asked, Path, SpendingPath } from '@/types/endpoints'
import { about, ask, type Manner, type Reply } from '../ask'

export interface Consent {
  /** Whether the page still shows what the member has agreed to, and he hasn't called it off. */
  holds: () => boolean
}

/** `shown` reads from the page what a tap agrees to: choices, amounts, destination. Another choice, another tap and leaving the page end it. */
export function useConsent(shown: () => unknown) {
  const page = usePage()
  let taps = 0
  const end = () => void taps++
  watch(() => page.shown, end, { flush: 'sync' })
  onScopeDispose(end)

  return {
    /** Called by the tap itself, before anything is awaited. */
    give(): Consent {
      end()
      const mine = taps
      const agreed = JSON.stringify(shown())
      return { holds: () => mine === taps && JSON.stringify(shown()) === agreed }
    },
    end,
  }
}

/** The only way to order something, or to take a member's money. Without his consent nothing is sent, and there is nothing to tell him. */
export async function spend<P extends SpendingPath>(consent: Consent, url: P, asked: Asked<P>, manner?: Manner): Promise<Reply<Answer<P>>> {
  if (!consent.holds()) return { outcome: 'refused', code: 0, message: '', detail: undefined, told: true }
  return await (ask as (url: Path, ...question: unknown[]) => Promise<Reply<Answer<P>>>)(url, ...about(url, asked, manner))
}
