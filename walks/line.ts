/** The line between the client and the shop, with all that can go wrong on it. */
import { after } from './clock'
import type { Rules } from './rules'
import { askShop } from './shop'
import type { Tab } from './browser'

/** Whether a request reaches the shop, how long either way takes, and what the client gets; nothing ends only with the client's patience. */
interface Trouble {
  reaches: boolean
  there?: number
  back?: number
  gets: 'reply' | 'failure' | 'nothing' | 'gateway'
}

export const troubles = {
  cut: { reaches: false, gets: 'failure' },
  silent: { reaches: false, gets: 'nothing' },
  lost: { reaches: true, gets: 'failure' },
  'lost silently': { reaches: true, gets: 'nothing' },
  gateway: { reaches: false, gets: 'gateway' },
  'gateway after': { reaches: true, gets: 'gateway' },
  'late there': { reaches: true, there: 7000, gets: 'reply' },
  'late back': { reaches: true, back: 7000, gets: 'reply' },
} satisfies Record<string, Trouble>

/** The kinds of requests, by their paths. */
export const steps = {
  create: /\/(create|depositCreate|createOrder|publish|payFinal|payDeposit|draw)$/,
  payment: /ordercreate\/(payment|depositPayment)$/,
  calculate: /\/(calculate|depositCalculate)$/,
  info: /\/(pay\/info|boxDetail)$/,
  pay: /\/pay\/pay$/,
  status: /\/pay\/status$/,
}

/** These order by "提交订单" and the like; all others are made once the member has confirmed how to pay. */
const byOrder = /^(?!\/(presale|pointexchange)\/).*ordercreate\//
const makesOrder = /ordercreate\/(create|depositCreate|publish)$/

/** Messages, and what else there is to buy, would only take time. */
const unneeded = /^\/api\/(chat\/|goodssku\/recommend)/

export type Waiting = { step: keyof typeof steps, how: keyof typeof troubles }

export class Line {
  /** Each meets the next request of its kind. */
  troubles: Waiting[] = []

  constructor(private readonly rules: Rules, private readonly say: (words: string) => void) {}

  fetch(tab: Tab, url: string, { method = 'GET', body, signal }: RequestInit = {}): Promise<Pick<Response, 'status' | 'text'>> {
    const { pathname, searchParams } = new URL(url)
    const fields = Object.fromEntries(body ? new URLSearchParams(String(body)) : searchParams)
    if (unneeded.test(pathname)) return new Promise((_, reject) => signal?.addEventListener('abort', () => reject(new Error('aborted'))))
    const place = this.troubles.findIndex(({ step }) => steps[step].test(pathname))
    const how = !tab.browser.online ? 'cut' : place < 0 ? undefined : this.troubles.splice(place, 1)[0]!.how
    const { reaches, there = 0, back = 0, gets }: Trouble = how ? troubles[how] : { reaches: true, gets: 'reply' }
    if (Object.values(steps).some(step => step.test(pathname))) this.say(`    asks ${pathname}${how ? ` (${how})` : ''}`)
    // What has been sent by a tap may arrive whatever the member does next.
    const consent = tab.consents[byOrder.test(pathname) ? 'order' : 'pay']
    const [sentBy, purchase, page] = [consent && { ...consent }, tab.purchase, tab.page]

    return new Promise((resolve, reject) => {
      signal?.addEventListener('abort', () => reject(new Error('aborted')))
      const answer = (status: number, text: string) => after(30 + back, () => tab.browser.online ? resolve({ status, text: async () => text }) : reject(new Error('offline')))
      const end = (status = 502, text = '<h1>502</h1>') => {
        if (gets === 'failure') after(20, () => reject(new Error('lost')))
        else if (gets === 'gateway') answer(502, '<h1>502</h1>')
        else if (gets === 'reply') answer(status, text)
      }
      if (!reaches) return end()
      after(30 + there, () => void askShop(pathname, method, fields).then(({ status, text, data }) => {
        if (status === 500) this.rules.broken('fault in the shop', pathname)
        this.rules.answered(data, makesOrder.test(pathname), sentBy, purchase, page)
        end(status, text)
      }))
    })
  }
}
