import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { logIn } from './loginForm'

const tap = (person: Page, button: string) => person.getByRole('button', { name: button }).tap()

test('a draw whose answer is lost still brings its prize, and the next one wins a coupon for the checkout', async ({ user, shop, expectedErrors }) => {
  expectedErrors.push(/CONTENT_LENGTH_MISMATCH.*lottery/)
  await user.goto('/pages_promotion/game/turntable?id=3')
  await expect(user.getByText('我的积分：1280')).toBeVisible()
  await shop.control('game/next', { game: 'turntable', prize: 'point' })
  await shop.control('lose', { path: '/turntable/api/turntable/lottery' })
  await tap(user, '立即抽奖')
  await expect(user.getByText('网络异常')).toBeVisible()
  await expect(user.getByText('我的积分：1310')).toBeVisible()
  await expect(user.getByRole('dialog')).toHaveCount(0)

  await tap(user, '我的中奖记录')
  await user.getByRole('article').filter({ hasText: '奖励详情：50个积分' }).getByRole('button', { name: '查看' }).tap()
  await expect(user.getByText('当前积分1310')).toBeVisible()

  await user.goto('/pages_promotion/game/turntable?id=3')
  await shop.control('game/next', { game: 'turntable', prize: 'coupon' })
  await tap(user, '立即抽奖')
  await expect(user.getByRole('dialog')).toContainText('恭喜您抽中转盘无门槛券', { timeout: 15_000 })
  await tap(user, '继续抽奖')
  await expect(user.getByText('剩余1次')).toBeVisible()

  await user.goto('/pages_tool/goods/detail?goods_id=103')
  await tap(user, '立即购买')
  await user.getByRole('dialog', { name: '选择规格' }).getByRole('button', { name: '立即购买' }).tap()
  await user.getByRole('switch', { name: '使用积分' }).tap()
  await expect(user.getByText('合计：¥77.00')).toBeVisible()
})

test('a guest logs in for the golden eggs, and finds the prize of one in the wallet; then they play the scratch cards', async ({ guest, shop }) => {
  await guest.goto('/pages_promotion/game/smash_eggs?id=2')
  await expect(guest.getByText('请先进行登录')).toBeVisible()
  await tap(guest, '第1枚金蛋')
  await logIn(guest, 'user')
  await expect(guest.getByText('您还有6次机会')).toBeVisible()
  await shop.control('game/next', { game: 'egg', prize: 'balance' })
  await tap(guest, '第2枚金蛋')
  await expect(guest.getByText('恭喜您抽中5.00元红包')).toBeVisible()
  await tap(guest, '关闭')
  await expect(guest.getByText('您还有5次机会')).toBeVisible()
  await guest.goto('/pages_tool/member/balance_detail')
  await expect(guest.getByText('抽中5元红包')).toBeVisible()

  await guest.goto('/pages_promotion/game/cards?id=1')
  for (const [prize, outcome] of [['nothing', '这张没有中奖'], ['point', '恭喜您中奖了']] as const) {
    await shop.control('game/next', { game: 'cards', prize })
    await tap(guest, '点我刮奖')
    await expect(guest.getByText(outcome)).toBeVisible()
    await tap(guest, '再刮一次')
  }
  await expect(guest.getByRole('button', { name: '点我刮奖' })).toBeVisible()
})
