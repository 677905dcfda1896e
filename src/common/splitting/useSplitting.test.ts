// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { SplitActivity } from '@/types/splitting'
import { redirectTo } from '../page/navigation'
import { useSplitting } from './useSplitting'

vi.mock('../page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const INFO = '/divideticket/api/divideticket/info'
const LAUNCH = '/divideticket/api/divideticket/launch'
const JOIN = '/divideticket/api/divideticket/divideticket'

let shop: ScriptedShop
/** The members of the group; without members there is no group. */
let members: number[]
beforeEach(() => {
  vi.mocked(redirectTo).mockClear()
  shop = scriptShop()
  members = [5]
  shop.answers[INFO] = (): Partial<SplitActivity> & { coupon_id: number } => ({
    coupon_id: 1, money: '30.00', status: 1, member_id: 7, goods_ids: '12, ,15',
    group_info: members.length
      ? {
          group_id: 9, header_id: members[0]!, header_nickname: '', header_headimg: '', num: 3, status: members.length < 3 ? 0 : 1,
          member_list: members.map(member_id => ({ member_id, headimg: '', money: '', coupon_start_time: 0, coupon_end_time: 0 })), start_time: 0, end_time: 0,
        }
      : '',
  })
  logIn(7)
})

async function open(query: Record<string, string> = { coupon_id: '1', group_id: '9' }) {
  const opened = openPage(() => useSplitting('coupon'), { query })
  await flushPromises()
  return { ...opened, split: opened.used }
}

test.each<[string, Record<string, string>]>([
  ['a list', { coupon_id: '1', group_id: '9', inviter_id: '5' }],
  ['a share', { cid: '1', gid: '9', id: '5', coupon_id: '2', group_id: '3' }],
  ['a code', { scene: encodeURIComponent('cid-1&gid-9&id-5&m-5') }],
])('%s names activity, group and inviter', async (_, query) => {
  await open(query)
  expect(shop.sent(INFO)).toMatchObject([{ coupon_id: '1', group_id: '9', inviter_id: '5' }])
})

test.each([
  ['has a place left', [5], 'invite'],
  ['is full, since another friend has joined meanwhile', [5, 6], 'full'],
])('a visitor who joins sees the state of the group when it %s', async (_, others, popup) => {
  const { split } = await open()
  expect(split.popup).toBe('join')
  shop.answers[JOIN] = () => void (members = [...others, 7])
  await split.join()
  expect([split.popup, shop.toasts]).toEqual([popup, ['加入成功']])
})

test('after a lost answer to joining, the activity tells whether the visitor is in the group', async () => {
  const { split } = await open()
  shop.answers[JOIN] = () => interrupt()
  await split.join()
  expect([split.popup, shop.toasts]).toEqual(['join', ['没有收到结果，请再试一次']])

  shop.answers[JOIN] = () => {
    members = [5, 7]
    interrupt()
  }
  await split.join()
  expect([split.popup, shop.toasts.at(-1)]).toEqual(['invite', '加入成功'])
})

test('a visitor who comes too late for the last place is told so, and isn\'t asked again', async () => {
  const { split } = await open()
  shop.answers[JOIN] = () => refuse('来晚了，已被瓜分完')
  members = [5, 6, 8]
  await split.join()
  expect([split.popup, split.state, shop.toasts]).toEqual([undefined, 'late', ['来晚了，已被瓜分完']])
})

test('two taps start one group, and one whose answer was lost is found again', async () => {
  members = []
  const { split } = await open({ coupon_id: '1' })
  expect(split.state).toBe('open')
  shop.answers[LAUNCH] = () => {
    members = [7]
    interrupt()
  }
  await Promise.all([split.start(), split.start()])
  expect([shop.count(LAUNCH), split.state, split.popup, shop.toasts]).toEqual([1, 'forming', undefined, []])
})

test.each([
  ['all is gone, and the page says so', [], ['优惠券已被瓜分完，下次再来吧']],
  ['they have begun on another phone, and see that group', [7], []],
])('a visitor who can\'t begin a group: %s', async (_, others, toasts) => {
  members = []
  const { split } = await open({ coupon_id: '1' })
  shop.answers[LAUNCH] = () => refuse('')
  members = others
  await split.start()
  expect([split.state, shop.toasts]).toEqual([others.length ? 'forming' : 'open', toasts])
})

test('an activity that the shop refuses says why, and can be tried again', async () => {
  const answer = shop.answers[INFO]!
  shop.answers[INFO] = () => refuse('活动不存在')
  const { split } = await open()
  expect([split.record.failed, split.fault]).toEqual([true, '活动不存在'])
  shop.answers[INFO] = answer
  await split.load()
  expect([split.record.failed, split.state, split.popup]).toEqual([false, 'forming', 'join'])
})

test('a share is spent on the goods that the coupon is good for', async () => {
  const { split } = await open()
  split.spend()
  expect(redirectTo).toHaveBeenCalledWith('/pages_tool/goods/list', { goods_id_arr: '12,15' })
})
