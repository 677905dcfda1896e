/** Payments by phone: the sheet that the phone opens, and the notice by which the shop learns that something was paid there. */
import { billWith } from '../server/areas/pay/bills'
import { after, clock } from './clock'
import type { Rules } from './rules'
import { control, glance } from './shop'
import type { Tab } from './browser'

interface Sheet {
  tab: Tab
  page: Tab['page']
  package: string
  /** The time of the tap that opened the sheet, and the sum that the balance was to pay besides. */
  at: number
  balance?: number
  resolve: (answer: unknown) => void
  reject: (failure: { errMsg: string }) => void
}

/** Milliseconds for which a page goes on to ask the shop about a payment when the phone gives no answer. */
const PATIENCE = 240_000

/** How a sheet can end: whether the payment is made, and what the phone answers to the client. Without `answers` it gives no answer. */
const ends = {
  pays: { pays: true, answers: 'success' },
  'pays, its answer gets lost': { pays: true },
  'pays and says that it was called off': { pays: true, answers: 'cancel' },
  'calls off': { pays: false, answers: 'cancel' },
  fails: { pays: false, answers: 'no money' },
  'gives no answer': { pays: false },
} satisfies Record<string, { pays: boolean, answers?: string }>

interface Charge { package: string, serial: string, cents: number, paid: boolean }

/** Seconds until the shop gets the notice of a payment. */
export const notices = { 'at once': 0, late: 25, 'very late': 300 }

export class Phone {
  private open?: Sheet
  notices: keyof typeof notices = 'at once'
  /** Notices that haven't reached the shop yet. */
  private undelivered = new Set<() => Promise<void>>()

  constructor(private readonly rules: Rules) {}

  /** The open sheet. It covers the whole screen, and closes when the client is loaded anew. */
  get sheet() { return this.open && this.open.page.window === this.open.tab.window ? this.open : undefined }

  /** Whether the page still waits for an answer of this sheet. */
  get isWaitedFor() { return this.sheet && clock.time - this.sheet.at < PATIENCE }

  requestPayment(tab: Tab, asked: { package: string }): Promise<unknown> {
    const consent = tab.consents.pay
    this.rules.asksToPay(consent, chargeOf(asked.package).cents)
    return new Promise((resolve, reject) => {
      this.open = { tab, page: tab.page, package: asked.package, at: consent?.at ?? 0, balance: consent?.read.balance, resolve, reject }
    })
  }

  async end(how: keyof typeof ends): Promise<void> {
    const { pays, answers }: { pays: boolean, answers?: string } = ends[how]
    const sheet = this.sheet!
    this.open = undefined
    const isPaid = pays && await this.pay(sheet, answers === 'cancel')
    if (isPaid && answers === 'success') sheet.resolve({})
    else if (answers) sheet.reject({ errMsg: `requestPayment:fail ${answers === 'success' ? 'paid already' : answers}` })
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
      if (!this.undelivered.delete(notify)) return
      await control('platform/notify', { package: name })
      this.rules.shopHeard(payment, balance)
    }
    this.undelivered.add(notify)
    if (this.notices === 'at once') await notify()
    else after(notices[this.notices] * 1000, () => void notify())
    return true
  }

  /** Delivers all notices now, and further ones at once. */
  async deliverNotices(): Promise<void> {
    this.notices = 'at once'
    for (const notify of this.undelivered) await notify()
  }
}

const chargeOf = (name: string) => glance<Charge[]>('platform/charges').find(charge => charge.package === name)!
