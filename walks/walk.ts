/** One walk of a member through ordering and paying. */
import { demoPassword, type Account } from '../server/areas/member/members'
import { forgetAll } from '../server/desk/memory'
import { Browser } from './browser'
import { ELSEWHERE, type Start } from './client'
import { BEGIN, clock, pass, resetClock } from './clock'
import { deeds, onwards, ways } from './deeds'
import { Line } from './line'
import { Phone } from './phone'
import { Rules } from './rules'
import { enter, fillIn, messageOn, nothing, orders, pays, readOn, screenOf, wordsOn, type Screen } from './screen'
import { control, equip, glance, memberOf, walkers, type Walker } from './shop'

/** A page with these buttons has nothing more to ask. */
const endings = ['回到首页', '返回首页', '返回修改']
const refusals = /不足|起送|已结束|已关闭|满员|占用|售罄|限购|不在进行/
const lists = /order_list|order\/(list|detail)|OrderDetail|goods\/cart/
const dues = /^(去支付|付定金|付尾款|立即支付|立即结算.*)$/

export class Walk {
  readonly done: string[] = []
  readonly told: string[] = []
  readonly rules = new Rules(words => this.say(words))
  readonly phone = new Phone(this.rules)
  readonly line = new Line(this.rules, words => this.say(words))
  readonly browser: Browser
  /** The phone is in this member's hands. */
  walker: Walker = 'user'
  private purchases = 0
  private isEnding = false
  /** The last short message that the member has read. */
  private said = ''

  private constructor(start: Start) {
    this.browser = new Browser(start, {
      fetch: (...asked) => this.line.fetch(...asked),
      requestPayment: (...asked) => this.phone.requestPayment(...asked),
      fail: (...words) => this.rules.broken('fault in the client', words.join(' ').slice(0, 300)),
    })
  }

  static async begin(start: Start): Promise<Walk> {
    resetClock()
    forgetAll()
    await equip()
    const walk = new Walk(start)
    const { token, member } = await control<{ token: string, member: object }>('member/login', { account: walk.walker })
    for (const [key, value] of Object.entries({ token, memberInfo: member, registerIdentity: 'user' })) walk.browser.stored.set(`h5_${key}`, JSON.stringify(value))
    walk.browser.open()
    await walk.wait(1)
    return walk
  }

  get member(): Account { return memberOf(this.walker) }
  get tab() { return this.browser.front }
  get buttons() { return this.screen.buttons }
  get question() { return this.screen.question }

  /** All that can be tapped now, looked up once until something happens. */
  private get screen() { return this.seen ??= this.phone.sheet ? nothing : screenOf(this.tab) }
  private seen?: Screen

  say(words: string): void {
    if (!this.told.at(-1)?.endsWith(` ${words}`)) this.told.push(`${((clock.time - BEGIN) / 1000).toFixed(2).padStart(8)} ${words}`)
  }

  /** Does what a step says, if it can be done now. */
  async act(name: string): Promise<boolean> {
    const { find, ends, changes } = deeds[name] ?? fail(`There is no step "${name}".`)
    const act = find(this)
    if (!act) return false
    if (!this.isEnding) this.done.push(name)
    this.say(name)
    if (changes) this.rules.shopChanges()
    // A step back closes a message first.
    if (ends && !(name === 'step back' && this.question && this.buttons.size === 1)) this.takeBack(name)
    await act()
    await this.wait(0)
    return true
  }

  private takeBack(by: string, { consents } = this.tab): void {
    for (const consent of Object.values(consents)) consent.ended ??= by
  }

  /** Does what leads most naturally to what the member wants. */
  async goOn(): Promise<void> {
    for (const name of onwards) if (await this.act(name)) return
  }

  async wait(seconds: number): Promise<void> {
    const end = clock.time + seconds * 1000
    this.seen = undefined
    do {
      // A message may be gone after a second and a half.
      await pass(Math.min((end - clock.time) / 1000, 1))
      if (this.isEnding) this.said = messageOn(this.tab) || this.said
      if (this.rules.isTellingDue) this.browser.tabs.forEach(tab => this.rules.look(tab))
    } while (clock.time < end)
  }

  tap(words: string, button = this.buttons.get(words)!): void {
    const { tab } = this
    const isNew = words in ways || words.startsWith('立即结算') || (words === '创建派单需求' && this.rules.isSeen(tab.purchase))
    if (isNew) tab.purchase = ++this.purchases
    if (orders.test(words)) fillIn(tab, walkers[this.walker].name)
    const what = orders.test(words) ? 'order' : pays.test(words) ? 'pay' : undefined
    // While one is under way another tap changes nothing.
    if (what && !button.querySelector('.spinner')) {
      const consent = tab.consents[what] = this.rules.consent(this.walker, readOn(tab, words))
      // Nobody is asked how to pay nothing.
      if (consent.read.sum === 0) tab.consents.pay = consent
    }
    button.click()
  }

  /** Answers the client's question. A yes to one about paying is a tap that pays. */
  answer(yes: boolean): void {
    const { question, buttons, tab: { consents } } = this
    if (yes && question.includes('付两次款')) this.rules.agreed()
    if (yes && question.includes('关闭')) this.takeBack('close this order')
    else if (yes && question.includes('支付') && consents.pay) {
      const { read } = consents.pay
      // The member agrees to the sum that the question names.
      consents.pay = this.rules.consent(this.walker, /\d元/.test(question) ? { ...read, phone: undefined, balance: undefined } : read)
    }
    [...buttons.values()].at(yes ? -1 : 0)!.click()
  }

  /** With the login the client forgets what was being bought. */
  logOut(): void {
    for (const tab of this.browser.tabs) tab.purchase = ++this.purchases
    this.tap('log out')
  }

  /** The phone may pass into other hands for it. */
  logIn(walker = this.walker): void {
    if (walker !== this.walker) for (const tab of this.browser.tabs) this.takeBack('the phone is in other hands', tab)
    this.walker = walker
    enter(this.tab, { 请输入账号: walker, 请输入密码: demoPassword, 请输入验证码: glance<{ code: string }>('captcha').code })
    this.buttons.get('登录')!.click()
  }

  /** The network heals, the shop hears of all payments, and the member goes on in the most natural way until the wish is fulfilled. */
  async end(): Promise<void> {
    this.isEnding = true
    this.line.troubles = []
    await this.act('online')
    await this.phone.tellShop()
    // Until nobody waits any longer for what the network has swallowed.
    await this.wait(62)
    this.said = ''
    let [seen, since] = ['', clock.time]
    for (let step = 0; step < 60 && !this.rules.faults.length; step++) {
      if (this.isAtRest) break
      const now = `${this.tab.url} ${this.question} ${[...this.buttons.keys()].join()}`
      if (now !== seen) [seen, since] = [now, clock.time]
      if (clock.time - since > 45_000) return this.rules.broken(`stuck at ${this.tab.url.split('?')[0]}`)
      await this.goOn()
      await this.wait(2.5)
      if (step === 59) this.rules.broken('stuck in circles')
    }
    // The client gives the shop fifteen seconds to hear of a payment.
    if (this.rules.isTellingDue) await this.wait(20)
    this.rules.end(this.tab.page, wordsOn(this.tab), this.member.member_id)
  }

  /** Whether the member has got what was wanted, or knows that it can't be had. */
  private get isAtRest(): boolean {
    const { tab, buttons, question, phone } = this
    if (refusals.test(this.said)) return true
    if (phone.sheet || question || buttons.has('确认支付')) return false
    const words = wordsOn(tab)
    return tab.isHome || this.rules.isPaidOn(tab.page) || endings.some(words => buttons.has(words))
      || /余额不足|单据已支付/.test(words) || words.includes(ELSEWHERE) || (lists.test(tab.url) && ![...buttons.keys()].some(words => dues.test(words)))
  }
}

function fail(message: string): never {
  throw new Error(message)
}
