/** The phone's own payment: its sheet, and how the shop hears of what was paid there. */
import { billWith } from '../server/areas/pay/bills'
import { after, clock } from './clock'
import type { Rules } from './rules'
import { control, glance } from './shop'
import type { Tab } from './browser'

interface Sheet {
  tab: Tab
  page: Tab['page']
  package: string
  at: number
  balance?: number
  resolve: (answer: unknown) => void
  reject: (failure: { errMsg: string }) => void
}

/** Milliseconds for which a page asks the shop for a payment of which the phone tells nothing. */
const PATIENCE = 240_000

/** How a payment ends there: whether it is made, and what the page hears of it. */
const ends = {
  pays: { pays: true, tells: 'success' },
  'pays, its answer gets lost': { pays: true },
  'pays and says that it was called off': { pays: true, tells: 'cancel' },
  'calls off': { pays: false, tells: 'cancel' },
  fails: { pays: false, tells: 'no money' },
  'gives no answer': { pays: false },
} satisfies Record<string, { pays: boolean, tells?: string }>

interface Charge { package: string, serial: string, cents: number, paid: boolean }

/** Seconds until the shop hears of a payment. */
export const notices = { 'at once': 0, late: 25, 'very late': 300 }

export class Phone {
  private open?: Sheet
  notices: keyof typeof notices = 'at once'
  private unheard = new Set<() => Promise<void>>()

  constructor(private readonly rules: Rules) {}

  /** It covers everything else, and is gone when the client is loaded anew. */
  get sheet() { return this.open && this.open.page.window === this.open.tab.window ? this.open : undefined }

  get isWaitedFor() { return this.sheet && clock.time - this.sheet.at < PATIENCE }

  requestPayment(tab: Tab, asked: { package: string }): Promise<unknown> {
    const consent = tab.consents.pay
    this.rules.asksToPay(consent, chargeOf(asked.package).cents)
    return new Promise((resolve, reject) => {
      this.open = { tab, page: tab.page, package: asked.package, at: consent?.at ?? 0, balance: consent?.read.balance, resolve, reject }
    })
  }

  async end(how: keyof typeof ends): Promise<void> {
    const { pays, tells }: { pays: boolean, tells?: string } = ends[how]
    const sheet = this.sheet!
    this.open = undefined
    const isPaid = pays && await this.pay(sheet, tells === 'cancel')
    if (isPaid && tells === 'success') sheet.resolve({})
    else if (tells) sheet.reject({ errMsg: `requestPayment:fail ${tells === 'success' ? 'paid already' : tells}` })
  }

  private async pay({ package: name, page, at, balance }: Sheet, denied: boolean): Promise<boolean> {
    const { serial, cents, paid } = chargeOf(name)
    if (paid) return false
    await control('platform/notices', { how: 'never' })
    await control('platform/pay', { package: name })
    const bill = billWith(serial)
    const payment = this.rules.paid({
      by: bill.member_id, kind: bill.kind, subject: bill.subject, way: `phone ${cents / 100}`, at, page, denied,
    })
    const notify = async () => {
      if (!this.unheard.delete(notify)) return
      await control('platform/notify', { package: name })
      this.rules.heard(payment, balance)
    }
    this.unheard.add(notify)
    if (this.notices === 'at once') await notify()
    else after(notices[this.notices] * 1000, () => void notify())
    return true
  }

  async tellShop(): Promise<void> {
    this.notices = 'at once'
    for (const notify of this.unheard) await notify()
  }
}

const chargeOf = (name: string) => glance<Charge[]>('platform/charges').find(charge => charge.package === name)!
