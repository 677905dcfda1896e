import { expect, test } from './fixtures'

const centre = '/pages_tool/member/index'

test('a member finds what he owns under "我的", and from the drawer the order that he has yet to pay', async ({ user }) => {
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
