/** Reads a tab as the member does: words, buttons, sums. Fills in its fields. */
import type { Tab } from './browser'

const all = (tab: Tab, selector: string) => [...tab.window.document.querySelectorAll(selector)] as unknown as HTMLElement[]
const saidBy = (element?: Element | null) => element?.textContent?.trim() ?? ''

/** The elements that the member can see and tap: not hidden, covered or fading away. */
function* uncovered(parent: Element): Generator<Element> {
  for (const element of parent.children) {
    if (element.hasAttribute('inert') || /page-hidden|-leave-/.test(element.className)) continue
    yield element
    yield* uncovered(element)
  }
}

export interface Screen {
  /** The buttons by their words, or by their labels for readers. Of several with the same words, the first one. */
  buttons: Map<string, HTMLElement>
  /** The words of the open message or question, or an empty text. */
  question: string
}

export const nothing: Screen = { buttons: new Map(), question: '' }

export function screenOf(tab: Tab): Screen {
  const buttons = new Map<string, HTMLElement>()
  let question = ''
  for (const element of uncovered(tab.window.document.body as unknown as Element)) {
    if (element.matches('.phone-column > .overlay-screen, .page-opening, .stage')) return nothing
    if (element.className === 'modal') question = saidBy(element)
    if (!element.matches('button:not([disabled]), [role=switch]')) continue
    const words = saidBy(element) || element.getAttribute('aria-label') || ''
    if (!buttons.has(words)) buttons.set(words, element as HTMLElement)
  }
  return { buttons, question }
}

/** The words of buttons that order, and of those that pay. The lottery's button also names the sum. */
export const orders = /^(提交订单|立即支付|立即兑换|创建派单需求)$/
export const pays = /^(确认支付|立即打赏|立即支付 ¥.*)$/

/** The words of the page in sight, with the dialogs and short messages over it. */
export const wordsOn = (tab: Tab) => all(tab, '.page-frame:not(.page-hidden), .modal, .toast').map(saidBy).join('\n')

/** The short message that is shown now. */
export const messageOn = (tab: Tab) => saidBy(all(tab, '.toast')[0])

const cents = (text = '') => Math.round(Number(text.replaceAll(',', '')) * 100)

/** The facts that a page shows before the member orders or pays, sums in cents. A fact that the page doesn't show is undefined. */
export interface Read {
  sum?: number
  delivery?: string
  address?: string
  points?: boolean
  coupon?: boolean
  /** The points that an exchange costs. */
  exchange?: number
  /** The sums that the phone and the balance are to pay. */
  phone?: number
  balance?: number
}

/** `tapped`: the words of the button that is tapped. */
export function readOn(tab: Tab, tapped: string): Read {
  const page = all(tab, '.page-frame:not(.page-hidden)')[0]!
  const at = (selector: string) => page.querySelector(selector)
  const words = saidBy(page)
  const [, exchange, sum = exchange && '0'] = /(?:合计|定金|另付)：(?:(\d+)积分\+?)?(?:¥([\d.]+))?\D*$/.exec(saidBy(at('.submit-bar'))) ?? []
  const [, due, how, part] = /支付金额([\d.]+)元(余额支付)?(?:¥([\d.]+))?/.exec(saidBy(at('.payment-dialog'))) ?? []
  const other = /(?:确认打赏|^收银台.*)¥([\d.]+)/.exec(words)?.[1]
  const draws = /^立即支付 ¥([\d.]+)/.exec(tapped)?.[1]
  return {
    sum: sum ? cents(sum) : undefined,
    exchange: exchange ? Number(exchange) : undefined,
    coupon: /优惠券(已|不)使用/.exec(words) ? words.includes('优惠券已使用') : undefined,
    delivery: saidBy(at('[aria-label="配送方式"] [aria-pressed="true"]')) || undefined,
    address: saidBy(at('[name="address"] small')) || undefined,
    points: at('[aria-label="使用积分"]') ? at('[aria-label="使用积分"]')!.getAttribute('aria-checked') === 'true' : undefined,
    phone: how && !part ? 0 : cents(due ?? other ?? '0'),
    balance: how ? cents(part ?? due) : cents(draws ?? '0'),
  }
}

/** Entries for the fields that an order needs, by their placeholders. */
const entries: Record<string, string> = {
  请填写您游戏内的编码: '7', '请填写游戏大区(QQ/微信/不分区)': '一区', 请输入需求时长: '1', 请输入单价金额: '10',
}

/** Fills in the empty fields of an order. `name` is the member's name in the game. */
export function fillIn(tab: Tab, name: string): void {
  enter(tab, { ...entries, 请填写您游戏内的名称: name }, field => !field.value)
}

/** Types into the fields. `known` has the entries by the fields' placeholders. */
export function enter(tab: Tab, known: Record<string, string>, isWanted = (_: HTMLInputElement) => true): void {
  for (const field of all(tab, 'input[placeholder]') as HTMLInputElement[]) {
    const entry = known[field.placeholder]
    if (!entry || !isWanted(field)) continue
    field.value = entry
    tab.tell(field, 'input')
  }
}
