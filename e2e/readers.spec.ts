/** Accessibility: pages work with a screen reader and by keyboard, and their words stand out from the ground. */
import type { Page } from '@playwright/test'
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
