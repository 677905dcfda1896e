/** A member's consent to an order or a payment: only a tap gives it, and without it nothing is ordered and no money asked for. */
import { onScopeDispose, watch } from 'vue'
import { usePage } from '@/shell/page'
import { onDeparture } from '@/shell/phone/system'
import { hideToast } from '@/shell/screen/overlays'
import { store } from '@/store/state'
import type { Answer, Asked, Path, SpendingPath } from '@/types/endpoints'
import { about, ask, tellWhy, type Manner, type Reply } from '../ask'
import { completeLogin } from '../login/session'
import { showToast } from '../toast'

export interface Consent {
  /** Whether the member still waits for what they have agreed to, even if the page shows something else by now. */
  lasts: () => boolean
  /** Whether the page still shows what the member has agreed to, and the member hasn't called it off. */
  isUnchanged: () => boolean
}

/** `shown` reads from the page what a tap agrees to: choices, amounts, destination. Another choice, another tap and leaving the page end it. */
export function useConsent(shown: () => unknown) {
  const page = usePage()
  let taps = 0
  const end = () => void taps++
  watch(() => page.shown, end, { flush: 'sync' })
  onScopeDispose(end)
  onScopeDispose(onDeparture(end))

  return {
    /** Called by the tap itself, before anything is awaited. */
    give(): Consent {
      end()
      // A member who tries again has read why it failed before. That message would hide that the page is at work.
      hideToast()
      const mine = taps
      const agreed = JSON.stringify(shown())
      const lasts = () => mine === taps
      return { lasts, isUnchanged: () => lasts() && JSON.stringify(shown()) === agreed }
    },
    end,
  }
}

/** Milliseconds before another tap counts: the second of two quick ones was meant for the old figures. */
const GLANCE = 500

/** Tells the member that the page shows other figures by now. Whatever the tap keeps busy is to wait for this. */
export async function tellChange(title: string): Promise<void> {
  showToast({ title })
  await new Promise(resolve => setTimeout(resolve, GLANCE))
}

/**
 * For what is bought without a checkout. Asks the shop for the figures once more, and promises whether they are those that the
 * member has agreed to. If not, the page shows the new ones by then, and the member is told to read them. `what` names them, and
 * `present` puts them into the message where the page doesn't show them.
 */
export async function isStillSo(
  consent: Consent, renew: () => Promise<Reply | undefined>, what = '价格', present = () => '',
): Promise<boolean> {
  const reply = await renew()
  if (!consent.lasts() || !reply) return false
  if (!reply.data) tellWhy(reply)
  else if (consent.isUnchanged()) return true
  else await tellChange(`${what}已更新${present()}，请确认后再试`)
  return false
}

/**
 * The only way to order something, or to take a member's money. Nothing is sent without the member's consent, nor before the shop has
 * said who has logged in: the page may still show the choices of another member.
 */
export async function spend<P extends SpendingPath>(consent: Consent, url: P, asked: Asked<P>, manner?: Manner): Promise<Reply<Answer<P>>> {
  const isUnknown = store.token !== '' && !store.memberInfo
  if (isUnknown) {
    void completeLogin()
    showToast({ title: '会员信息获取失败，请重试' })
  }
  if (isUnknown || !consent.isUnchanged()) return { outcome: 'refused', code: 0, message: '', detail: undefined, told: true }
  return await (ask as (url: Path, ...question: unknown[]) => Promise<Reply<Answer<P>>>)(url, ...about(url, asked, manner))
}
