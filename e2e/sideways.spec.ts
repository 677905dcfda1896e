import { expect, test } from './fixtures'

// A small phone, less the bars of its browser
test.use({ viewport: { width: 667, height: 320 } })

for (const [address, opener, heading, button] of [
  ['/pages_promotion/cardservice/service_goods/reserve_apply?goods_id=181', /^选择门店/, '选择门店列表', '确定'],
  ['/pages_tool/order/detail?order_id=123', '去支付', '支付方式', '确认支付'],
  ['/pages_promotion/game/turntable?id=3', '规则', '活动规则', '关闭'],
] as const) test(`a member who holds the phone sideways sees the heading and the buttons of the panel "${heading}"`, async ({ user }) => {
  await user.goto(address)
  await user.getByRole('button', { name: opener }).tap()
  const panel = user.getByRole('dialog')
  await expect(panel.getByRole('heading', { name: heading })).toBeInViewport({ ratio: 1 })
  for (const name of ['关闭', button]) await expect(panel.getByRole('button', { name })).toBeInViewport({ ratio: 1 })
})
