import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'
import { logIn, tap } from './loginForm'
import { readCode } from './readCode'

const invitation = (person: Page) => person.getByRole('dialog', { name: '好友的邀请' })

/**
 * Splits an amount among three. The first starts a group and shares its poster, the guest logs in to join,
 * and the third closes the invitation first. Then all of them look at the group's page.
 */
async function splitByThree([starter, guest, third]: [Page, Page, Page], list: string, activity: string, invite: string, take: string) {
  await starter.goto(list)
  await starter.getByRole('link', { name: activity }).tap()
  await tap(starter, '立即领取')
  await tap(starter, invite)
  await tap(starter, '生成分享海报')
  const code = await readCode(starter.getByRole('img', { name: '分享海报' }))

  await guest.goto(code)
  await tap(guest, '加入队伍')
  await logIn(guest, 'newbie')
  await expect(invitation(guest)).toContainText('小满不加班')
  await tap(guest, '加入队伍')
  await expect(guest.getByRole('dialog', { name: '邀请好友' })).toContainText('仅差1人')

  await third.goto(code)
  await tap(third, '关闭')
  await tap(third, '加入队伍')
  await tap(third, take)
  await guest.reload()
  await starter.getByRole('button', { name: '返回' }).tap()
}

const sumOf = (shares: string[]) => shares.reduce((sum, share) => sum + Math.round(Number(share) * 100), 0)

test('three friends split a coupon, and one of them pays with their share', async ({ user, guest, escort, shop }) => {
  test.slow()
  const friends: [Page, Page, Page] = [user, guest, escort]
  await splitByThree(friends, '/pages_promotion/divideticket/list', '三人瓜分 30 元券', '邀请好友一起瓜分', '立即领取')
  const shares = []
  for (const friend of friends) {
    await expect(friend.getByRole('heading', { name: '恭喜你，成功获得优惠券' })).toBeVisible()
    await friend.goto('/pages_tool/member/coupon')
    const coupon = friend.getByRole('article').filter({ hasText: '三人瓜分 30 元券' })
    shares.push((await coupon.getByText(/^¥[\d.]+$/).textContent())!.slice(1))
  }
  expect(sumOf(shares)).toBe(30_00)

  await shop.control('memberaccount/adjust', { account: 'user', account_type: 'balance', amount: 500 })
  await user.goto('/pages_tool/goods/detail?goods_id=154')
  await user.getByRole('button', { name: '立即购买' }).tap()
  await user.getByRole('dialog', { name: '选择规格' }).getByRole('button', { name: '立即购买' }).tap()
  await user.getByRole('button', { name: /优惠券/ }).tap()
  const own = user.getByRole('button', { name: /三人瓜分 30 元券/ })
  if (await own.getAttribute('aria-pressed') !== 'true') await own.tap()
  await tap(user, '确定')
  await expect(user.getByRole('button', { name: /优惠券/ })).toContainText(Number(shares[0]).toFixed(2))
  await tap(user, '提交订单')
  await user.getByRole('switch', { name: '余额抵扣' }).tap()
  await tap(user, '确认支付')
  await expect(user.getByRole('heading', { name: '支付成功' })).toBeVisible()
})

test('three friends split a red packet, and each finds their share in the ledger', async ({ user, guest, escort }) => {
  test.slow()
  const friends: [Page, Page, Page] = [user, guest, escort]
  await splitByThree(friends, '/pages_tool/hongbao/list', '三人瓜分现金红包', '邀请好友', '立即瓜分红包')
  const shares = []
  for (const friend of friends) {
    await tap(friend, '立即查看')
    shares.push((await friend.getByText(/^\+[\d.]+$/).textContent())!)
  }
  expect(sumOf(shares)).toBe(8_88)
})
