import { expect, test } from './fixtures'
import { fillInRegistration, tap } from './loginForm'

test('a guest registers by a member\'s link; the member sees the reward for that, and claims the one for several friends', async ({ user, guest }) => {
  await user.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await user.goto('/pages_promotion/inviteactivity/index')
  await expect(user.getByRole('progressbar')).toHaveAttribute('aria-valuenow', '80')
  await user.getByRole('button', { name: '邀请好友' }).first().tap()
  await tap(user, '复制链接')
  await expect(user.getByText('复制成功')).toBeVisible()
  const { pathname, search } = new URL(await user.evaluate(() => navigator.clipboard.readText()))

  await guest.goto(pathname.replace(/^\/h5/, '') + search)
  await guest.getByRole('button', { name: '邀请好友' }).first().tap()
  await tap(guest, '立即注册')
  await fillInRegistration(guest, '13911113333', 'xinpengyou')
  await guest.getByRole('checkbox').tap()
  await tap(guest, '注册')
  await expect(guest.getByRole('dialog', { name: '注册奖励' })).toBeVisible()

  await user.goto('/pages_tool/member/invite_friends')
  await expect(user.getByRole('listitem').filter({ hasText: 'xinpengyou' })).toContainText('5.00元现金红包+50积分+1张优惠券')
  await tap(user, '查看更多')
  await expect(user.getByText('没有更多数据了')).toBeVisible()

  await user.goto('/pages_promotion/inviteactivity/index')
  await tap(user, '立即领取奖励')
  await expect(user.getByRole('dialog', { name: '领取成功' })).toContainText('恭喜获得 30 元余额红包')
  await tap(user, '太棒了')
  await expect(user.getByRole('button', { name: '已领取奖励' })).toBeDisabled()
  await user.goto('/pages_tool/member/balance_detail')
  await expect(user.getByText('召集队友 领开黑红包')).toBeVisible()
})
