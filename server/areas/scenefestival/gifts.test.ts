import { expect, test } from 'vitest'
import type { BirthdayGift, FestivalGift } from '@/types/gift'
import type { Member } from '@/types/member'
import { openTestShop } from '../../desk/testShop'

const shop = await openTestShop()

test('a member can claim each gift once', async () => {
  const token = await shop.logIn('user')
  const ask = <Data>(path: string, fields = {}) => shop.post<Data>(path, { token, ...fields })
  const owned = async () => {
    const { data: { point, balance, balance_money } } = await ask<Member>('/api/member/info')
    return [point, Number(balance), Number(balance_money)].map(sum => Math.round(sum * 100))
  }
  const due = async () => [
    (await ask<FestivalGift[]>('/scenefestival/api/config/config')).data[0]?.flag, (await ask<BirthdayGift>('/birthdaygift/api/Config/config')).data.flag,
  ]
  expect(await due()).toEqual([undefined, 0])
  await shop.dev('gift/festival', {})
  await shop.dev('gift/birthday', {})
  expect(await due()).toEqual([1, 1])

  const before = await owned()
  const { data: [festival] } = await ask<FestivalGift[]>('/scenefestival/api/config/config')
  const claims = [['/scenefestival/api/config/receive', { festival_id: festival!.festival_id }], ['/birthdaygift/api/Config/receive', { id: 1 }]] as const
  const codes: number[] = []
  for (const [path, fields] of [...claims, ...claims]) codes.push((await ask(path, fields)).code)
  expect([codes, await due()]).toEqual([[0, 0, -1, -1], [0, 0]])
  expect((await owned()).map((sum, account) => sum - before[account]!)).toEqual([166_00, 8_80, 12_50])
})
