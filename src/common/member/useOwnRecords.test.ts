// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop } from '@/testing/scriptedShop'
import { askPage } from '../askPage'
import { useOwnRecords } from './useOwnRecords'

test('each tab has its own records; a refused tab shows neither another tab\'s records nor an empty list', async () => {
  const shop = scriptShop()
  logIn(7)
  const path = '/pintuan/api/order/page'
  shop.answers[path] = ({ pintuan_status }) => pintuan_status === '3' ? refuse('忙') : { list: [{ id: 1 }] }
  const { used: records, hide, show } = openPage(() => useOwnRecords<{ id: number }, 'all' | 3>(
    [{ value: 'all', name: '全部' }, { value: 3, name: '拼团成功' }],
    (asked, pintuan_status) => askPage(path, { ...asked, pintuan_status }), 'id'))
  await flushPromises()
  hide()
  show()
  await flushPromises()
  records.choose(3)
  await flushPromises()
  expect(shop.sent(path).map(({ page, pintuan_status }) => [page, pintuan_status])).toEqual([['1', 'all'], ['1', 'all'], ['1', '3']])
  expect([records.list.items, records.list.failed, records.list.empty]).toEqual([[], true, false])
})
