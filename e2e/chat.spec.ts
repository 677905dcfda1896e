import type { Page } from '@playwright/test'
import { expect, test } from './fixtures'

const write = async (phone: Page, text: string) => {
  await phone.getByPlaceholder('输入消息').fill(text)
  await phone.getByPlaceholder('输入消息').press('Enter')
}
const lastOf = async (phone: Page) => (await phone.locator('.chat-bubble').allTextContents()).slice(-4)

test('two write to each other, and what got lost on the way is there once in the end', async ({ user, escort, shop, expectedErrors }) => {
  expectedErrors.push(/ERR_/)
  await user.goto('/pages_tool/chat/im?to_member_id=1002')
  await escort.goto('/pages_tool/chat/im?to_member_id=1001')
  await shop.isHeardBy('user', 'escort')
  await write(user, '房间号多少')
  await expect(escort.getByText('房间号多少')).toBeVisible()

  await shop.control('lose', { path: '/api/chat/send' })
  await write(user, '我找到了')
  await expect(escort.getByText('我找到了')).toBeVisible()
  await expect(user.getByLabel('发送中')).toBeHidden()

  await shop.control('break', { path: '/api/chat/*', how: 'no answer', times: 9 })
  await write(user, '等我一下')
  await expect(user.getByLabel('发送失败，点击重发')).toBeVisible()
  await shop.control('recover')
  await write(escort, '好的')
  await expect(user.getByText('好的', { exact: true })).toBeVisible()
  await user.getByLabel('发送失败，点击重发').tap()
  await expect(escort.getByText('等我一下')).toBeVisible()

  for (const phone of [user, escort]) await expect.poll(() => lastOf(phone)).toEqual(['房间号多少', '我找到了', '好的', '等我一下'])
})
