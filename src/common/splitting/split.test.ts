import { expect, test } from 'vitest'
import type { SplitActivity, SplitGroup } from '@/types/splitting'
import { isInvited, maskedName, plainAmount, stateOf } from './split'

const group = (status: SplitGroup['status'], ...members: number[]) =>
  ({ status, num: 3, header_id: members[0], member_list: members.map(member_id => ({ member_id })) }) as unknown as SplitGroup

test.each<[string, SplitActivity['status'], SplitGroup | '', ReturnType<typeof stateOf>, boolean]>([
  ['a visitor without a group', 1, '', 'open', false],
  ['a visitor after the end', 2, '', 'over', false],
  ['a member of a group that forms', 1, group(0, 5, 7), 'forming', false],
  ['somebody else', 1, group(0, 5, 6), 'forming', true],
  ['somebody else after the end', -1, group(0, 5, 6), 'over', true],
  ['a member of a full group, also after the end', -1, group(1, 5, 6, 7), 'won', false],
  ['somebody else', 1, group(1, 5, 6, 8), 'late', false],
  ['somebody else after the end', 2, group(1, 5, 6, 8), undefined, false],
  ['a member of a group that wasn\'t full in time', 1, group(2, 7), 'failed', false],
  ['somebody else', 1, group(2, 5), 'failed', true],
])('%s, with the activity %i', (_, status, group_info, state, invited) => {
  const activity = { status, group_info, member_id: 7 } as SplitActivity
  expect([stateOf(activity), isInvited(activity)]).toEqual([state, invited])
})

test.each([['10.00', '10'], ['10.50', '10.50'], ['10', '10']])('%s is written %s', (money, text) => expect(plainAmount(money)).toBe(text))

test.each([['小满不加班', '小满不加班'], ['夜里开黑的小满', '夜****满'], ['👩‍🚀在月亮上开黑❤️', '👩‍🚀****❤️']])('%s is called %s', (name, masked) => expect(maskedName(name)).toBe(masked))
