import { expect, test } from './fixtures'
import { logIn } from './loginForm'

const centre = '/pages_tool/member/index'

test('a member finds the balance under "我的", and in the drawer there the order that is still unpaid', async ({ user }) => {
  await user.goto('/')
  await user.getByRole('button', { name: '我的', exact: true }).tap()
  await expect(user.getByRole('button', { name: '余额' })).toHaveText(/354\.50/)
  await user.getByRole('button', { name: '更多工具' }).tap()
  await user.getByRole('button', { name: '待付款 1' }).tap()
  await expect(user).toHaveURL(/order\/list\?status=waitpay/)
  await expect(user.getByRole('button', { name: '去支付' })).toBeVisible()
  await user.goBack()
  await expect(user.getByRole('heading', { name: '小满不加班' })).toBeVisible()
})

test('the gifts of a festival and of a birthday arrive once, and are on the account then', async ({ user, shop }) => {
  await shop.control('gift/festival')
  await shop.control('gift/birthday')
  await user.goto(centre)
  await expect(user.getByText('375.80')).toBeVisible()
  const gifts: (string | null)[] = []
  for (let gift = 0; gift < 2; gift++) {
    const name = await user.getByRole('dialog').getAttribute('aria-label')
    gifts.push(name)
    await user.getByRole('button', { name: '关闭' }).tap()
    await expect(user.getByRole('dialog', { name: name! })).toBeHidden()
  }
  expect(gifts.sort()).toEqual(['生日礼物', '节日礼物'])
  await expect(user.getByRole('dialog')).toHaveCount(0)
  await user.reload()
  await expect(user.getByText('375.80')).toBeVisible()
  await expect(user.getByRole('dialog')).toHaveCount(0)
})

test('a guest logs in to apply as an escort, comes back to the same page, and is an escort as soon as they are accepted', async ({ guest }) => {
  await guest.goto(centre)
  await guest.getByRole('button', { name: '更多工具' }).tap()
  await guest.getByRole('button', { name: '我要入驻' }).tap()
  await logIn(guest, 'newbie')
  for (const [field, text] of [['您的真实姓名', '林阿柚'], ['您的手机号', '12955556666'], ['游戏名称', '牌桌之夜'], ['游戏ID或昵称', '阿柚']] as const) {
    await guest.getByPlaceholder(`请输入${field}`).fill(text)
  }
  await guest.getByRole('button', { name: /审核员/ }).tap()
  await guest.getByRole('option').first().tap()
  await expect(guest.getByText('请输入正确的手机号')).toBeVisible()
  await guest.getByPlaceholder('请输入您的手机号').fill('13955556666')
  await guest.getByRole('button', { name: '提交申请' }).tap()
  await expect(guest.getByText('身份已更新，重新进入')).toBeVisible()
  await guest.getByRole('button', { name: '稍后' }).tap()
  await guest.getByRole('button', { name: '陪玩', exact: true }).tap()
  await expect(guest.getByRole('heading', { name: '游戏发布' })).toBeVisible()
})
