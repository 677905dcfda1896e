// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { openPage } from '@/testing/openPage'
import { logIn, scriptShop } from '@/testing/scriptedShop'
import { useCentre } from './useCentre'

test('a distributor who tries again after a lost answer sees the whole centre', async () => {
  const shop = scriptShop()
  logIn(7, { is_fenxiao: 1 })
  const { used: centre } = openPage(useCentre)
  await flushPromises()
  expect(centre.info.failed).toBe(true)

  Object.assign(shop.answers, {
    '/fenxiao/api/config/basics': () => ({ level: 2 }), '/fenxiao/api/fenxiao/detail': () => ({ fenxiao_id: 31, status: 1 }),
    '/fenxiao/api/fenxiao/teamnum': () => ({ num: 9, fenxiao_num: 3 }), '/fenxiao/api/fenxiao/ranking': () => 2,
    '/fenxiao/api/Level/lists': () => [{ level_id: 21 }],
  })
  await centre.info.load()
  await flushPromises()
  expect([centre.teamNum.num, centre.ranks, centre.levelList.length]).toEqual([9, { profit: 2, invited_num: 2 }, 1])
})
