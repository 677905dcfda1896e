import { expect, test, vi } from 'vitest'
import type { PayInfo } from '@/types/payment'
import { openAddress, redirectTo } from '../page/navigation'
import { afterPayment } from './afterPayment'

vi.mock('../page/navigation', async original => ({ ...await original<object>(), openAddress: vi.fn(), redirectTo: vi.fn() }))

const RESULT = '/pages_tool/pay/result'

test.each([
  ['/pages/order/list?status=waitsend', undefined, '/pages/order/list?status=waitsend'],
  ['/pages/order/list', 'recharge', RESULT],
  ['/pages/gone/away', undefined, RESULT],
  ['', undefined, RESULT],
] as const)('after a payment whose bill names "%s", on a page of the kind %s, %s opens', (return_url, paySource, opened) => {
  vi.resetAllMocks()
  afterPayment({ out_trade_no: 'S1', return_url } as PayInfo, paySource)
  expect([...vi.mocked(openAddress).mock.calls, ...vi.mocked(redirectTo).mock.calls].map(([address]) => address)).toEqual([opened])
})
