import { expect, test } from 'vitest'
import { getStorage, setStorage } from '@/shell/phone/storage'
import type { Member } from '@/types/member'
import { setLocation, setMapConfig, setMemberInfo, setToken, store } from './state'

const member = { member_id: 7, status: 1 } as Member

test.each([
  ['none', null],
  ['a disabled one', { ...member, status: 0 }],
  ['a disabled one as text', { ...member, status: '0' } as unknown as Member],
])('a member record that is %s logs out here and in storage', (_, record) => {
  setToken('t')
  setMemberInfo(member)
  setStorage('authInfo', {})
  setStorage('registerIdentity', 'user')
  setMemberInfo(record)
  expect([store.token, store.memberInfo]).toEqual(['', null])
  expect(['token', 'memberInfo', 'authInfo'].map(key => getStorage(key))).toEqual(['', '', ''])
  expect(getStorage('registerIdentity')).toBe('user')
})

test('a position stays valid from the start of its minute', () => {
  globalThis.shellScript = { now: () => new Date(2026, 4, 1, 12, 34, 56, 250).getTime() }
  setMapConfig({ tencent_map_key: '', wap_is_open: 1, wap_valid_time: 5 })
  setLocation({ latitude: 1, longitude: 2, accuracy: 3 })
  expect(store.location?.valid_time).toBe(new Date(2026, 4, 1, 12, 39, 0, 250).getTime() / 1000)
})
