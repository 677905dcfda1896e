/** An activity as its member sees it: how it stands, what he has won in it, and what everybody has. */
import { askPage } from '@/common/askPage'
import { useOwnRecords } from '@/common/member/useOwnRecords'
import { ask } from '@/common/ask'
import { useRecord } from '@/common/useRecord'
import type { BoxBuyer, OwnPrize } from '@/types/blindbox'

/** Nothing that the shop tells of a buyer is his alone. */
const keyOf = (row: OwnPrize | BoxBuyer) => 'nickname' in row ? [row.nickname, row.create_time, row.sku_name].join() : row.out_trade_no

export function usePrizes(blindbox_id: number) {
  const head = useRecord(() => ask('/blindbox/api/blindbox/blindboxInfo', { blindbox_id }))
  const records = useOwnRecords<(OwnPrize | BoxBuyer) & { key: string }, '1' | '2'>(
    [{ value: '1', name: '我的奖品' }, { value: '2', name: '参与人' }],
    async (asked, diff) => {
      if (asked.page === 1) void head.load()
      const rows = await askPage('/blindbox/api/blindbox/box', { ...asked, blindbox_id, diff })
      return rows?.map(row => ({ ...row, key: keyOf(row) }))
    },
    'key',
  )
  return { head, records }
}
