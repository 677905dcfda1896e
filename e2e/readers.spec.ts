/** Accessibility: pages work with a screen reader and by keyboard, and their words stand out from the ground. */
import type { Locator, Page } from '@playwright/test'
import { expect, test } from './fixtures'

interface Finding {
  id: string
  nodes: { target: string[] }[]
}
declare const axe: { run(): Promise<{ violations: Finding[] }> }

/** The faults of a page, with their places. */
async function faultsOf(phone: Page, address: string): Promise<string[]> {
  await phone.goto(address, { waitUntil: 'networkidle' })
  await expect(phone.getByRole('heading', { level: 1 }).first()).toBeVisible()
  const { violations } = await phone.evaluate(() => axe.run())
  return violations.flatMap(({ id, nodes }) => nodes.map(({ target }) => `${address}: ${id} at ${target}`))
}

test('pages of each kind have no faults in accessibility', async ({ user, escort }) => {
  const faults: string[] = []
  for (const [phone, addresses] of [
    [user, ['index/index', 'goods/list', 'goods/detail?goods_id=102', 'goods/cart', 'order/list', 'order/detail?order_id=101', 'member/balance_detail']],
    [escort, ['member/index']],
  ] as const) {
    await phone.addInitScript({ path: 'node_modules/axe-core/axe.min.js' })
    for (const address of addresses) faults.push(...await faultsOf(phone, `/pages_tool/${address}`))
  }
  expect(faults).toEqual([])
})

test('a member who listens to the client hears what became of each order, and how long it can be paid', async ({ user }) => {
  await user.goto('/pages_tool/order/list')
  await expect(user.getByText('待付款')).toHaveCount(2)
  // Playwright works out names in a way of its own.
  const browser = await user.context().newCDPSession(user)
  const { nodes } = await browser.send('Accessibility.getFullAXTree')
  const orders = nodes.filter(({ role, name }) => role?.value === 'link' && /^订单号/.test(name?.value)).map(({ name }) => name!.value as string)
  expect(orders.length).toBeGreaterThan(5)
  expect(orders.filter(order => !/订单号：\d+ (待|进行中|已)/.test(order))).toEqual([])
  expect(orders.find(order => order.includes('待付款'))).toMatch(/剩余时间： \d\d:\d\d:\d\d/)
})

test('a member who listens to the client chooses a member card by its name, since reading on would scroll to another one', async ({ user }) => {
  await user.goto('/pages_tool/member/card_buy')
  await expect(user.getByRole('button', { name: '立即开通' })).toContainText('¥4.90/周')
  await expect(user.getByRole('article')).toHaveAccessibleName('畅玩会员')
  await user.getByRole('button', { name: '尊享会员' }).dispatchEvent('click')
  await expect(user.getByRole('article')).toHaveAccessibleName('尊享会员')
  await expect(user.getByRole('button', { name: '立即开通' })).toContainText('¥38.00/月')
})

test('a member who listens to the client stays at what they have tapped', async ({ user }) => {
  /** As Android's screen reader taps. */
  const tapByEar = (control: Locator) => control.evaluate((element: HTMLElement) => {
    element.focus()
    element.click()
  })
  await user.goto('/pages_tool/member/address_edit')
  await user.getByRole('button', { name: '地区' }).tap()
  await tapByEar(user.getByRole('option', { name: '浙江省' }))
  await expect(user.getByRole('option', { name: '杭州市' })).toBeVisible()
  await expect(user.getByRole('option', { name: '浙江省' })).toBeFocused()

  // The new default moves to the top of the list.
  await user.goto('/pages_tool/member/address')
  const office = user.getByRole('article').filter({ hasText: '林小满（公司）' }).getByRole('switch', { name: '设为默认地址' })
  await tapByEar(office)
  await expect(user.getByRole('article').first()).toContainText('林小满（公司）')
  await expect(office).toBeFocused()

  await user.goto('/pages_tool/chat/im?to_member_id=1002')
  const send = user.getByRole('button', { name: '发送', exact: true })
  await user.getByRole('textbox', { name: '消息' }).fill('在吗')
  await tapByEar(send)
  await expect(user.getByText('在吗')).toBeVisible()
  await expect(send).toBeFocused()
})
