// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test } from 'vitest'
import { openPage } from '@/testing/openPage'
import { interrupt, refuse, scriptShop } from '@/testing/scriptedShop'
import { useLedger } from './ledger'

const entry = { type_name: '订单', remark: '', create_time: 1, account_data: '-5.00', from_type: 'order', type_tag: 3 }

function open(query = {}) {
  const shop = scriptShop()
  shop.answers['/api/memberaccount/fromType'] = () => interrupt()
  shop.answers['/api/memberaccount/page'] = ({ page }) => ({ list: Array.from({ length: page === '1' ? 10 : 2 }, () => ({ ...entry, create_time: page })) })
  const { used: ledger } = openPage(() => useLedger(['balance', 'balance_money']), { query })
  const filters = () => shop.asked.filter(({ path }) => path.endsWith('/page')).map(({ fields }) => [fields.page, fields.related_id, fields.from_type, fields.date])
  return { shop, ledger, filters }
}

test('the ledger shows the entries of one activity until the member chooses a filter', async () => {
  const { ledger, filters } = open({ group_id: '7', from_type: 'pinfan' })
  await ledger.list.more()
  await ledger.list.more()
  ledger.chooseMonth('2026-03')
  await flushPromises()
  expect(filters()).toEqual([['1', '7', 'pinfan', ''], ['2', '7', 'pinfan', ''], ['1', '0', 'pinfan', '2026-03']])
  expect(ledger.month()).toBe('2026年03月')
})

test('entries with the same content are all listed, and a refused page can be tried again', async () => {
  const { ledger, shop } = open()
  await ledger.list.more()
  expect(ledger.list.items).toHaveLength(10)
  shop.answers['/api/memberaccount/page'] = () => refuse('稍后再试')
  await ledger.list.more()
  expect([ledger.list.items.length, ledger.list.failed, ledger.list.ended, shop.toasts]).toEqual([10, true, false, ['稍后再试']])
})
