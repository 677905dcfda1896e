import { expect, test } from './fixtures'
import { logIn } from './loginForm'

test('a guest likes a note, logs in for it, and the like stands in the list and on the note\'s own page', async ({ guest }) => {
  await guest.goto('/pages_tool/store_notes/note_list')
  const card = guest.getByRole('link').filter({ hasText: '戴了三周夜航 N1' })
  await card.getByRole('button', { name: '点赞' }).tap()
  await expect(guest).toHaveURL(/login\/login/)
  await logIn(guest, 'user')
  await expect(guest).toHaveURL(/note_list/)
  const heart = card.getByRole('button')
  await expect(heart).toHaveText('81')
  await heart.tap()
  await expect(heart).toHaveText('82')

  await card.tap()
  await expect(guest.getByRole('button', { name: '购买' })).toBeVisible()
  const hearts = guest.getByRole('button', { name: '取消点赞' })
  await expect(hearts.filter({ hasText: '82' })).toBeVisible()
  await hearts.last().tap()
  await expect(guest.getByRole('button', { name: /^点赞 81/ })).toBeVisible()
  await guest.goBack()
  await expect(heart).toHaveText('81')
})

test('an article that was taken down leads back to the list that its reader came from', async ({ guest, shop }) => {
  await guest.goto('/pages_tool/article/list')
  await shop.control('refuse', { path: '/api/article/info', message: '文章已下架' })
  await guest.getByRole('link').filter({ hasText: '新赛季改了什么' }).tap()
  await expect(guest.getByText('文章已下架')).toBeVisible()
  await expect(guest).toHaveURL(/article\/list/)
  // The list is still the only open page.
  await expect(guest.getByRole('button', { name: '快捷导航' })).toBeVisible()
})

test('a guest who has followed links on a web page leaves it with one step back', async ({ guest }) => {
  const body = '<a href="?door">门口</a> <a href="?hall">大厅</a>'
  await guest.route('**/upload/store/xihu.jpg*', route => route.fulfill({ contentType: 'text/html; charset=utf-8', body }))
  await guest.goto('/pages_tool/index/index')
  await guest.getByRole('link', { name: '帮助' }).press('Enter')
  await guest.getByRole('button', { name: '西湖店长什么样' }).tap()
  const shown = guest.frameLocator('iframe')
  for (const name of ['门口', '大厅']) {
    const loaded = guest.waitForResponse(/xihu.jpg\?/)
    await shown.getByRole('link', { name }).tap()
    await loaded
  }
  await guest.getByRole('button', { name: '返回' }).tap()
  await expect(guest).toHaveURL(/index\/index/)
  await guest.goBack()
  await expect(guest).toHaveURL('about:blank')
})
