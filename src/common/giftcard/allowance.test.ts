import { expect, test } from 'vitest'
import type { MemberGiftcard } from '@/types/giftcard'
import { allowanceOf } from './allowance'

test.each<[string, MemberGiftcard['status'], 0 | 1, 0 | 1, { use: boolean, give: boolean }]>([
  ['a new card is used or given', 'to_use', 1, 0, { use: true, give: true }],
  ['one that may not be given is used', 'to_use', 0, 0, { use: true, give: false }],
  ['what a friend has taken is his', 'to_use', 1, 1, { use: false, give: false }],
  ['a used one is over', 'used', 1, 0, { use: false, give: false }],
  ['so is an expired one', 'expire', 1, 0, { use: false, give: false }],
])('%s', (_, status, is_allow_transfer, is_transfer, allowance) => {
  expect(allowanceOf({ status, is_allow_transfer, is_transfer })).toEqual(allowance)
})
