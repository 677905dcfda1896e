/** One walk: a member orders and pays, while much goes wrong. */
import { demoPassword, type Account } from '../server/areas/member/members'
import { forgetAll } from '../server/desk/memory'
import { Browser } from './browser'
import { ELSEWHERE, type Start } from './client'
import { BEGIN, clock, pass, resetClock } from './clock'
import { Network } from './network'
import { Phone } from './phone'
import { Rules } from './rules'
import { enter, fillIn, messageOn, nothing, orders, pays, readOn, screenOf, wordsOn, type Screen } from './screen'
import { accounts, control, equip, glance, memberOf, type AccountName } from './shop'
import { goals, onwards, steps } from './steps'

/** Buttons of pages on which a purchase is over. */
const endings = ['回到首页', '返回首页', '返回修改']
/** Short messages by which the shop refuses a purchase for good. */
const refusals = /不足|起送|已结束|已关闭|满员|占用|售罄|限购|不在进行/
/** Pages that list what the member has ordered or wants to buy, and the buttons there that ask for money. */
const lists = /order_list|order\/(list|detail)|OrderDetail|goods\/cart/
const dues = /^(去支付|付定金|付尾款|立即支付|立即结算.*)$/

export class Walk {
  /** The steps that could be done. */
  readonly done: string[] = []
  /** All that has happened, line by line. */
  readonly log: string[] = []
  readonly rules = new Rules(words => this.note(words))
  readonly phone = new Phone(this.rules)
  readonly network = new Network(this.rules, words => this.note(words))
  readonly browser: Browser
  /** The member who holds the phone. */
  account: AccountName = 'user'
  private purchases = 0
  /** Whether all given steps are done, and the member only goes on to the goal. */
  private isEnding = false
  /** The last short message. It is noted only while the walk is ending. */
  private lastMessage = ''

  private constructor(start: Start) {
    this.browser = new Browser(start, {
      fetch: (...asked) => this.network.fetch(...asked),
      requestPayment: (...asked) => this.phone.requestPayment(...asked),
      fail: (...words) => this.rules.broken('error in the client', words.join(' ').slice(0, 300)),
    })
  }

  /** Opens the client on the home page of a fresh shop, with the member logged in. */
  static async begin(start: Start): Promise<Walk> {
    resetClock()
    forgetAll()
    await equip()
    const walk = new Walk(start)
    const { token, member } = await control<{ token: string, member: object }>('member/login', { account: walk.account })
    for (const [key, value] of Object.entries({ token, memberInfo: member, registerIdentity: 'user' })) walk.browser.stored.set(`h5_${key}`, JSON.stringify(value))
    walk.browser.open()
    await walk.wait(1)
    return walk
  }

  get member(): Account { return memberOf(this.account) }
  get tab() { return this.browser.front }
  get buttons() { return this.screen.buttons }
  get question() { return this.screen.question }

  /** The screen as it is now. It is read again only after time has passed. */
  private get screen() { return this.seen ??= this.phone.sheet ? nothing : screenOf(this.tab) }
  private seen?: Screen

  /** Adds a line to the log, unless it repeats the last one. */
  note(words: string): void {
    if (!this.log.at(-1)?.endsWith(` ${words}`)) this.log.push(`${((clock.time - BEGIN) / 1000).toFixed(2).padStart(8)} ${words}`)
  }

  /** Does a step, if it can be done now. */
  async act(name: string): Promise<boolean> {
    const { find, takesBack, changesShop } = steps[name] ?? fail(`There is no step "${name}".`)
    const act = find(this)
    if (!act) return false
    if (!this.isEnding) this.done.push(name)
    this.note(name)
    if (changesShop) this.rules.shopChanged()
    // While a message is open, a step back only closes it.
    if (takesBack && !(name === 'step back' && this.question && this.buttons.size === 1)) this.takeBack(name)
    await act()
    await this.wait(0)
    return true
  }

  /** Takes back the taps that have ordered or paid in a tab. `by` is the step that does it. */
  private takeBack(by: string, { consents } = this.tab): void {
    for (const consent of Object.values(consents)) consent.takenBackBy ??= by
  }

  /** Does the step that leads on to the goal. */
  async goOn(): Promise<void> {
    for (const name of onwards) if (await this.act(name)) return
  }

  async wait(seconds: number): Promise<void> {
    const end = clock.time + seconds * 1000
    this.seen = undefined
    do {
      // Short messages disappear after a second and a half, so the screen is read each second.
      await pass(Math.min((end - clock.time) / 1000, 1))
      if (this.isEnding) this.lastMessage = messageOn(this.tab) || this.lastMessage
      if (this.rules.isNewsDue) this.browser.tabs.forEach(tab => this.rules.look(tab))
    } while (clock.time < end)
  }

  /** Taps a button. If that orders or pays, the facts on the page are noted: nothing else may be ordered or paid. */
  tap(words: string, button = this.buttons.get(words)!): void {
    const { tab } = this
    // The form for escorts stays open: once its order is paid, it places another one.
    const isNew = words in goals || words.startsWith('立即结算') || (words === '创建派单需求' && this.rules.isKnownAsPaid(tab.purchase))
    if (isNew) tab.purchase = ++this.purchases
    if (orders.test(words)) fillIn(tab, accounts[this.account].name)
    const what = orders.test(words) ? 'order' : pays.test(words) ? 'pay' : undefined
    // A tap on a busy button changes nothing.
    if (what && !button.querySelector('.spinner')) {
      const consent = tab.consents[what] = this.rules.consent(this.account, readOn(tab, words))
      // An order that costs nothing counts as paid by the same tap.
      if (consent.read.sum === 0) tab.consents.pay = consent
    }
    button.click()
  }

  /** Answers the client's question. If it is about paying, a yes is also a tap that pays. */
  answer(yes: boolean): void {
    const { question, buttons, tab: { consents } } = this
    if (yes && question.includes('付两次款')) this.rules.agreedToPayTwice()
    if (yes && question.includes('关闭')) this.takeBack('close this order')
    else if (yes && question.includes('支付') && consents.pay) {
      const { read } = consents.pay
      // The member agrees to the sum that the question names.
      consents.pay = this.rules.consent(this.account, /\d元/.test(question) ? { ...read, phone: undefined, balance: undefined } : read)
    }
    [...buttons.values()].at(yes ? -1 : 0)!.click()
  }

  /** Logs out. The client then forgets unfinished purchases, so what follows is a new one. */
  logOut(): void {
    for (const tab of this.browser.tabs) tab.purchase = ++this.purchases
    this.tap('log out')
  }

  /** Logs in. With another account, another member holds the phone from now on. */
  logIn(account = this.account): void {
    if (account !== this.account) for (const tab of this.browser.tabs) this.takeBack('another member logs in', tab)
    this.account = account
    enter(this.tab, { 请输入账号: account, 请输入密码: demoPassword, 请输入验证码: glance<{ code: string }>('captcha').code })
    this.buttons.get('登录')!.click()
  }

  /** Ends all troubles. The member then goes on until the purchase is over, and the rules are checked a last time. */
  async end(): Promise<void> {
    this.isEnding = true
    this.network.planned = []
    await this.act('online')
    await this.phone.deliverNotices()
    // After a minute the client gives up requests that were lost on the way.
    await this.wait(62)
    this.lastMessage = ''
    let [seen, since] = ['', clock.time]
    for (let step = 0; step < 60 && !this.rules.faults.length; step++) {
      if (this.isOver) break
      const now = `${this.tab.url} ${this.question} ${[...this.buttons.keys()].join()}`
      if (now !== seen) [seen, since] = [now, clock.time]
      if (clock.time - since > 45_000) return this.rules.broken(`the member can't go on at ${this.tab.url.split('?')[0]}`)
      await this.goOn()
      await this.wait(2.5)
      if (step === 59) this.rules.broken('the purchase isn\'t over after 60 more steps')
    }
    // The client asks the shop for fifteen seconds whether a payment has arrived.
    if (this.rules.isNewsDue) await this.wait(20)
    // It looks for refunds ever more seldom.
    if (this.rules.isRefundDue) await this.wait(520)
    this.rules.end(this.tab.page, wordsOn(this.tab), this.member.member_id, this.browser.stored.has('h5_token'))
  }

  /** Whether the purchase is over: the member has paid, or knows that it can't be had. */
  private get isOver(): boolean {
    const { tab, buttons, question, phone } = this
    if (refusals.test(this.lastMessage)) return true
    if (phone.sheet || question || buttons.has('确认支付')) return false
    const words = wordsOn(tab)
    return tab.isHome || this.rules.isPaidOn(tab.page) || endings.some(words => buttons.has(words))
      || /余额不足|单据已支付/.test(words) || words.includes(ELSEWHERE) || (lists.test(tab.url) && ![...buttons.keys()].some(words => dues.test(words)))
  }
}

function fail(message: string): never {
  throw new Error(message)
}
