// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { setStorage } from '@/shell/phone/storage'
import { placeOnPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import PresalePayment from './payment.vue'

vi.mock('@/shell/stack', async original => ({ ...await original<object>(), wayOut: vi.fn() }))

const at = (step: 'Payment' | 'Calculate' | 'Create') => `/presale/api/ordercreate/deposit${step}` as const

let shop: ScriptedShop
let terms: object
let final_money: string
beforeEach(() => {
  final_money = '269.00'
  document.body.replaceChildren()
  shop = scriptShop()
  logIn(7)
  setStorage('presaleOrderCreateData', { presale_id: 4, sku_id: 1741, num: 1 })
  terms = {
    order_key: 'K', is_virtual: '0', promotion_presale_info: { is_deposit_back: '1' }, presale_deposit_money: '20.00', presale_money: '30.00',
    member_account: { nickname: '林', mobile: '13800000000', balance_total: '0.00' }, delivery: { express_type: [{ name: 'express', title: '物流' }] },
    goods_list: [{ goods_id: 174, sku_name: '冠军夹克', sku_image: 'https://pictures.example/a.jpg', price: '299.00', num: 1 }],
  }
  // The shop also accepts with other codes than 0.
  shop.answers[at('Payment')] = () => refuse('', 1, terms)
  shop.answers[at('Calculate')] = () => refuse('', 1, {
    goods_money: '299.00', delivery_money: '0.00', invoice_money: '0.00', invoice_delivery_money: '0.00', promotion_money: '0.00', order_money: '289.00',
    pay_money: '20.00', final_money, goods_num: 1, delivery: { member_address: { name: '林', mobile: '1', full_address: '浙江省', address: '文三路' } },
  })
  shop.hold(at('Create'))
  shop.answers['/api/pay/type'] = () => ({ pay_type: 'wechatpay' })
})

async function open() {
  const { view } = placeOnPage(PresalePayment, { attachTo: document.body })
  await flushPromises()
  return view
}

async function tap(...names: string[]): Promise<void> {
  for (const name of names) {
    const button = [...document.querySelectorAll('button')].findLast(one => [one.textContent.trim(), one.getAttribute('aria-label')].includes(name))
    button!.click()
    await flushPromises()
  }
}

test('an order needs only the fields that every shop sends, and the buyer\'s agreement that the deposit is kept', async () => {
  const view = await open()
  expect(view.text()).toMatch(/浙江省 文三路.*冠军夹克.*阶段二：付尾款¥269.00/s)
  // The shop's own pictures are loaded in a smaller size, whichever server has them.
  expect(view.get('.bought-goods img').attributes('src')).toBe('https://pictures.example/a_MID.jpg')
  await tap('提交订单', '同意并下单', '确认支付')
  const [sent] = shop.sent(at('Create'))
  expect(sent).toMatchObject({ presale_id: '4', sku_id: '1741', order_key: 'K', coupon: '{}', pay_password: '', invoice_type: '1' })
  expect(JSON.parse(sent!.delivery!)).toEqual({ store_id: 0, delivery_type: 'express', delivery_type_name: '物流' })
  for (const field of ['is_point', 'member_goods_card', 'member_address']) expect(sent).not.toHaveProperty(field)
})

test.each(['store', 'local'])('where no store serves the buyer, the amounts are asked for with store 0: %s', async name => {
  Object.assign(terms, { delivery: { express_type: [{ name, title: '门店', store_list: [] }] } })
  await open()
  expect(JSON.parse(shop.sent(at('Calculate'))[0]!.delivery!)).toEqual({ store_id: 0, delivery_type: name, delivery_type_name: '门店' })
})

test('an unfinished invoice keeps its entries, and its form opens again when the member submits the order', async () => {
  Object.assign(terms, {
    promotion_presale_info: { is_deposit_back: 0 }, invoice: { invoice_status: 1, invoice_type: '2,1', invoice_content_array: ['商品明细', '办公用品'], invoice_rate: 6 },
  })
  const view = await open()
  await tap('发票无需发票', '需要', '关闭')
  expect(view.text()).toContain('电子发票(商品明细)')
  await tap('提交订单')
  expect([shop.toasts, document.querySelectorAll('[name=invoice_title]').length]).toEqual([['请填写发票抬头'], 1])
})

test('a deposit isn\'t ordered if the last payment has risen since the member read it', async () => {
  vi.useFakeTimers({ toFake: ['Date'] })
  terms = { ...terms, promotion_presale_info: { is_deposit_back: 0 } }
  const view = await open()
  final_money = '369.00'
  vi.setSystemTime(Date.now() + 10_000)
  await tap('提交订单')
  expect([shop.toasts, document.querySelector('[role=dialog]')]).toEqual([['订单金额已更新，请重新提交'], null])
  expect(view.text()).toContain('阶段二：付尾款¥369.00')
  vi.useRealTimers()
})
