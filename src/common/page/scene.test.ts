// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { beforeEach, expect, test, vi } from 'vitest'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { setToken } from '@/store/state'
import { openPage } from '@/testing/openPage'
import { readLink, useReferral } from './scene'
import { onSourceMember } from './sharing'

vi.mock('./sharing')

test.each([
  [{ scene: 'goods_id-12&m-5' }, 12],
  [{ scene: encodeURIComponent('m-5&goods_id-12-7'), goods_id: '3' }, 12],
  [{ scene: 'my_goods_id-12&goods_ids-13', goods_id: '3' }, 3],
  [{ scene: 'goods_id-12%', goods_id: '3' }, 3],
  [{ scene: '%E0%A4%A&goods_id-12' }, 12],
  [{ goods_id: '1 or 1=1' }, 0],
  [{ id: '8', goods_id: '3' }, 3],
  [{ id: '8' }, 8],
  [{}, 0],
])('the link %j opens goods %d', (query, goods) => expect(readLink(query).id('goods_id', 'id')).toBe(goods))

test('a write-off code is a text', () => {
  expect(readLink({ code: '111', scene: 'code-0099A' }).text('code')).toBe('0099A')
})

const land = (query: Record<string, string>) => openPage(useReferral, { query })
beforeEach(() => {
  vi.mocked(onSourceMember).mockClear()
  setToken('')
})

test.each([
  [{ source_member: '7' }, 7],
  [{ source_member: '7', scene: 'm-25&x-1' }, 25],
  [{ scene: 'source_member-25' }, 25],
  [{ scene: 'name-9&member_card_id-4' }, ''],
  [{ source_member: '7 or 1' }, ''],
])('the link %j keeps %j as the referrer', (query, referrer) => {
  land(query)
  expect(getStorage('source_member')).toBe(referrer)
})

test('the referrer is bound once the visitor is logged in, on this page or on another', async () => {
  const { show, hide } = land({ source_member: '7' })
  expect(onSourceMember).not.toHaveBeenCalled()
  setToken('first')
  await nextTick()
  setToken('renewed')
  await nextTick()
  expect(vi.mocked(onSourceMember).mock.calls).toEqual([[7]])

  setToken('')
  hide()
  await nextTick()
  setToken('on the login page')
  await nextTick()
  expect(onSourceMember).toHaveBeenCalledTimes(1)
  show()
  expect(onSourceMember).toHaveBeenCalledTimes(2)
})

test('a member is bound to a referrer that an earlier visit kept', () => {
  setStorage<string>('source_member', '12')
  setToken('member')
  land({})
  expect(onSourceMember).toHaveBeenCalledWith(12)
})
