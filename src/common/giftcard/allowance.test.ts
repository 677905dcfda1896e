import { expect, test } from 'vitest'
import type { MemberGiftcard } from '@/types/giftcard'
import { allowanceOf } from './allowance'

test.each<[string, MemberGiftcard['status'], 0 | 1, 0 | 1, { use: boolean, give: boolean }]>([
  ['a new card can be used or given', 'to_use', 1, 0, { use: true, give: true }],
  ['a card that may not be given can be used', 'to_use', 0, 0, { use: true, give: false }],
  ['a card that a friend has taken can no longer be used', 'to_use', 1, 1, { use: false, give: false }],
  ['a used card can neither be used nor given', 'used', 1, 0, { use: false, give: false }],
  ['an expired card can neither be used nor given', 'expire', 1, 0, { use: false, give: false }],
])('%s', (_, status, is_allow_transfer, is_transfer, allowance) => {
  expect(allowanceOf({ status, is_allow_transfer, is_transfer })).toEqual(allowance)
})
