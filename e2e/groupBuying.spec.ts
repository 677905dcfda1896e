import type { Page } from '@playwright/test'
import { payFor, settle } from './buying'
import { expect, test } from './fixtures'
import { logIn } from './loginForm'
import { readCode } from './readCode'

const ownGroup = (buyer: Page) => buyer.getByRole('article').first()

test('a member opens a group for five and saves its poster, a guest scans it, another member finds the group: then all their orders go on', async ({
  user, guest, phoneOf, shop,
}) => {
  test.slow()
  const stranger = await phoneOf('member1012')
  for (const account of ['user', 'newbie', 'member1012']) await shop.control('memberaccount/adjust', { account, account_type: 'balance', amount: 500 })

  await user.goto('/pages_promotion/pintuan/list')
  await user.getByRole('link', { name: /云阶 87/ }).tap()
  await user.getByRole('button', { name: '发起拼团' }).tap()
  await user.getByRole('button', { name: '5人团' }).tap()
  await payFor(user)
  await user.goto('/pages_promotion/pintuan/my_spell')
  await expect(ownGroup(user)).toContainText('5人拼单')
  await ownGroup(user).getByRole('button', { name: '邀请好友' }).tap()
  await user.getByRole('button', { name: '邀请好友参团' }).tap()
  await user.getByRole('button', { name: '生成分享海报' }).tap()
  const code = await readCode(user.getByRole('img', { name: '分享海报' }))
  await Promise.all([user.waitForEvent('download'), user.getByRole('button', { name: '保存图片' }).tap()])

  const invitation = guest.getByRole('dialog', { name: /邀请你加入TA的团/ })
  await guest.goto(code)
  await invitation.getByRole('button', { name: /\d 参与拼单/ }).tap()
  await logIn(guest, 'newbie')
  await expect(invitation).toBeVisible()
  await settle(guest)
  await invitation.getByRole('button', { name: /\d 参与拼单/ }).tap()
  await payFor(guest)

  await stranger.goto('/pages_promotion/pintuan/detail?pintuan_id=1')
  await settle(stranger)
  await stranger.getByRole('listitem').filter({ hasText: '小满不加班' }).getByRole('button', { name: '去拼单' }).tap()
  await stranger.getByRole('button', { name: '参与拼单' }).tap()
  await payFor(stranger)
  await shop.control('group/join', { members: 2 })

  await user.goto('/pages_promotion/pintuan/my_spell')
  await ownGroup(user).getByRole('button', { name: '查看详情' }).tap()
  for (const buyer of [guest, stranger]) await buyer.getByRole('button', { name: '查看订单' }).tap()
  for (const buyer of [user, guest, stranger]) await expect(buyer.getByRole('heading', { name: /待发货\s*拼团成功/ })).toBeVisible()
})

test('a member who is late for the last place of a group comes back to the goods, and opens a new group', async ({ user, shop }) => {
  const { group_id } = await shop.control<{ group_id: number }>('group/open', { pintuan_id: 2 })
  await user.goto(`/pages_promotion/pintuan/detail?pintuan_id=2&group_id=${group_id}`)
  await user.getByRole('button', { name: /\d 参与拼单/ }).tap()
  await expect(user.getByRole('dialog', { name: '选择规格' })).toBeVisible()
  await shop.control('group/join', { group_id })
  await user.getByRole('button', { name: '立即抢购' }).tap()
  await expect(user.getByText('该团已满员，去开一个新团吧')).toBeVisible()
  await expect(user.getByText('非常抱歉，您来晚了一步~')).toBeVisible()
  await user.getByRole('button', { name: /发起拼团/ }).tap()
  await payFor(user)
})

test('when the time of a group is over, the member who opened it gets the money back, once', async ({ user, shop }) => {
  await user.goto('/pages_tool/member/balance')
  const balance = (await user.getByText(/^\d+\.\d\d$/).first().textContent())!
  await user.goto('/pages_promotion/pintuan/detail?pintuan_id=2')
  await user.getByRole('button', { name: /26.90\s*发起拼团/ }).tap()
  await payFor(user)
  for (const days of [1, 30]) await shop.control('clock/advance', { seconds: days * 86400 + 60 })

  await user.goto('/pages_promotion/pintuan/my_spell')
  await expect(ownGroup(user)).toContainText('拼团失败')
  await user.goto('/pages_tool/member/balance')
  await expect(user.getByText(balance, { exact: true })).toBeVisible()
})

test('a link that a member sends leads a friend into the group', async ({ user, guest, shop }) => {
  await user.context().grantPermissions(['clipboard-read', 'clipboard-write'])
  await shop.control('group/open', { kind: 'pintuan', pintuan_id: 2, account: 'user' })
  await user.goto('/pages_promotion/pintuan/my_spell')
  await ownGroup(user).getByRole('button', { name: '邀请好友' }).tap()
  await user.getByRole('button', { name: '邀请好友参团' }).tap()
  await user.getByRole('button', { name: '分享给好友' }).tap()
  await expect(user.getByText('链接已复制')).toBeVisible()

  await guest.goto(await user.evaluate(() => navigator.clipboard.readText()))
  await expect(guest.getByRole('dialog', { name: /^小满.*邀请你加入TA的团/ })).toBeVisible()
})
