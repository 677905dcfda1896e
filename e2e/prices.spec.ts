/** Prices may change while their page is open. No member pays a price that they haven't read. */
import { expect, test } from './fixtures'

interface Way {
  account?: string
  open: string
  /** Buttons that lead to the last one. A tap on that one pays. */
  taps: string[]
  pays: string
  change: [control: string, fields: Record<string, string | number>]
  reads: string
}

const ways: Record<string, Way> = {
  'a draw': {
    open: '/pages_tool/lottery/index', taps: ['单次抽奖'], pays: '立即支付 ¥2.00', change: ['lottery/price', { zone_id: 1, price: 20 }], reads: '立即支付 ¥20.00',
  },
  'a scratch card': {
    open: '/pages_promotion/game/cards?id=1', taps: [], pays: '点我刮奖(10积分)', change: ['game/change', { game: 'cards', points: 500 }], reads: '点我刮奖(500积分)',
  },
  'a tip': {
    open: '/pages_tool/goods/detaildl?goods_id=301&anchor=reward', taps: ['小星星'], pays: '立即打赏', change: ['tip/price', { gift: '小星星', price: 99 }],
    reads: '¥99.00',
  },
  'a recharge': {
    open: '/pages_tool/recharge/list', taps: ['支付 200.00', '充值'], pays: '确认支付', change: ['recharge/fees', { android: 30, ios: 30 }], reads: '实际到账 140.00 元',
  },
  'a withdrawal': {
    account: 'escort', open: '/pages_tool/member/apply_withdrawal', taps: ['全部提现'], pays: '提现', change: ['withdrawal/fee', { rate: 6 }], reads: '手续费为6%',
  },
}

for (const [name, { account = 'user', open, taps, pays, change, reads }] of Object.entries(ways)) {
  test(`${name} whose price has changed meanwhile isn't paid for before the member has read the new one`, async ({ phoneOf, shop }) => {
    const phone = await phoneOf(account)
    const book = async (): Promise<unknown> => (await phone.request.get('/dev/memberaccount/entries')).json()
    const before = await book()
    await phone.goto(open)
    for (const tap of taps) await phone.getByRole('button', { name: tap }).last().tap()
    await expect(phone.getByRole('button', { name: pays }).last()).toBeVisible()
    await shop.control(...change)
    await phone.getByRole('button', { name: pays, exact: true }).last().tap()
    await expect(phone.getByText(/已更新.*，请确认后再试/)).toBeVisible()
    await expect(phone.getByText(reads).first()).toBeVisible()
    expect(await book()).toEqual(before)
  })
}
