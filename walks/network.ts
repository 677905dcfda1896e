/** The network between the client and the shop, and all that can go wrong there. */
import { after } from './clock'
import type { Rules } from './rules'
import { askShop } from './shop'
import type { Tab } from './browser'

interface Trouble {
  reachesShop: boolean
  /** Extra milliseconds on the way to the shop, and on the way back. */
  there?: number
  back?: number
  /** With "nothing" the client waits until it gives up. "gateway" is an error page that doesn't come from the shop. */
  gets: 'reply' | 'failure' | 'nothing' | 'gateway'
}

export const troubles = {
  cut: { reachesShop: false, gets: 'failure' },
  silent: { reachesShop: false, gets: 'nothing' },
  lost: { reachesShop: true, gets: 'failure' },
  'lost silently': { reachesShop: true, gets: 'nothing' },
  gateway: { reachesShop: false, gets: 'gateway' },
  'gateway after': { reachesShop: true, gets: 'gateway' },
  'late there': { reachesShop: true, there: 7000, gets: 'reply' },
  'late back': { reachesShop: true, back: 7000, gets: 'reply' },
} satisfies Record<string, Trouble>

/** Kinds of requests that a trouble can be planned for, by their paths. */
export const requests = {
  create: /\/(create|depositCreate|createOrder|publish|payFinal|payDeposit|draw)$/,
  payment: /ordercreate\/(payment|depositPayment)$/,
  calculate: /\/(calculate|depositCalculate)$/,
  info: /\/(pay\/info|boxDetail)$/,
  pay: /\/pay\/pay$/,
  status: /\/pay\/status$/,
}

/** Requests sent by the tap on "提交订单" or its like. All others, also those of presales and exchanges, are sent by the tap that pays. */
const sentBySubmit = /^(?!\/(presale|pointexchange)\/).*ordercreate\//
const makesOrder = /ordercreate\/(create|depositCreate|publish)$/

/** Chat and recommended goods get no reply: they don't matter here, and would slow the walks. */
const ignored = /^\/api\/(chat\/|goodssku\/recommend)/

export interface Planned { request: keyof typeof requests, trouble: keyof typeof troubles }

export class Network {
  /** Each of these troubles happens to the next request of its kind. */
  planned: Planned[] = []

  constructor(private readonly rules: Rules, private readonly note: (words: string) => void) {}

  fetch(tab: Tab, url: string, { method = 'GET', body, signal }: RequestInit = {}): Promise<Pick<Response, 'status' | 'text'>> {
    const { pathname, searchParams } = new URL(url)
    const fields = Object.fromEntries(body ? new URLSearchParams(String(body)) : searchParams)
    if (ignored.test(pathname)) return new Promise((_, reject) => signal?.addEventListener('abort', () => reject(new Error('aborted'))))
    const place = this.planned.findIndex(({ request }) => requests[request].test(pathname))
    const trouble = !tab.browser.online ? 'cut' : place < 0 ? undefined : this.planned.splice(place, 1)[0]!.trouble
    const { reachesShop, there = 0, back = 0, gets }: Trouble = trouble ? troubles[trouble] : { reachesShop: true, gets: 'reply' }
    if (Object.values(requests).some(paths => paths.test(pathname))) this.note(`    asks ${pathname}${trouble ? ` (${trouble})` : ''}`)
    // A copy, since the member may take the tap back later. A request that was sent before may still arrive.
    const consent = tab.consents[sentBySubmit.test(pathname) ? 'order' : 'pay']
    const [sentBy, purchase, page] = [consent && { ...consent }, tab.purchase, tab.page]

    return new Promise((resolve, reject) => {
      signal?.addEventListener('abort', () => reject(new Error('aborted')))
      const answer = (status: number, text: string) => after(30 + back, () => tab.browser.online ? resolve({ status, text: async () => text }) : reject(new Error('offline')))
      const end = (status = 502, text = '<h1>502</h1>') => {
        if (gets === 'failure') after(20, () => reject(new Error('lost')))
        else if (gets === 'gateway') answer(502, '<h1>502</h1>')
        else if (gets === 'reply') answer(status, text)
      }
      if (!reachesShop) return end()
      after(30 + there, () => void askShop(pathname, method, fields).then(({ status, text, data }) => {
        if (status === 500) this.rules.broken('error in the shop', pathname)
        this.rules.shopAnswered(data, makesOrder.test(pathname), sentBy, purchase, page)
        end(status, text)
      }))
    })
  }
}
