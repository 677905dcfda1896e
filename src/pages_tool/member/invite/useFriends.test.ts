// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, scriptShop } from '@/testing/scriptedShop'
import { useFriends } from './useFriends'

const LISTS = '/memberrecommend/api/memberrecommend/lists'

test('pages of friends load one by one until the shop has no more, also after a short page; a lost page is asked for again, and new friends appear', async () => {
  const shop = scriptShop()
  logIn(7)
  const page = ({ page }: Record<string, string>) => ({
    page_count: 3,
    list: Array.from({ length: page === '2' ? 4 : 5 }, (_, place) => ({ source_member_nickname: `好友${place}`, create_time: Number(page) * 10 + place })),
  })
  shop.answers[LISTS] = page
  const { used: friends, show } = openPage(useFriends)
  await flushPromises()
  expect([friends.items.length, friends.hasMore]).toEqual([5, true])

  shop.answers[LISTS] = () => interrupt()
  await friends.more()
  expect([friends.items.length, friends.failed]).toEqual([5, true])
  shop.answers[LISTS] = page
  await friends.more()
  await friends.more()
  expect([friends.items.length, friends.hasMore]).toEqual([14, false])
  expect(shop.sent(LISTS).map(({ page }) => page)).toEqual(['1', '2', '2', '3'])

  shop.answers[LISTS] = asked => {
    const { page_count, list } = page(asked)
    return { page_count, list: asked.page === '1' ? [{ source_member_nickname: '新好友', create_time: 99 }, ...list] : list }
  }
  show()
  await flushPromises()
  expect([friends.items[0]!.source_member_nickname, friends.items.length]).toEqual(['新好友', 15])
})
