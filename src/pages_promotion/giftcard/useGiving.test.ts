// @vitest-environment happy-dom
import { beforeEach, expect, test } from 'vitest'
import { flushPromises } from '@vue/test-utils'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useGiving } from './useGiving'

const OFFER = '/giftcard/api/membercard/blessing'
let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  shop.answers['/giftcard/api/membercard/detail'] = () => ({ member_card_id: 5, card_cover: '' })
  logIn(7)
})

async function open() {
  const { used: giving } = openPage(useGiving, { query: { member_card_id: '5' } })
  await flushPromises()
  return giving
}

test('the poster leads to the latest offer of the card, and names the giver', async () => {
  const numbers = ['a1', 'b2']
  shop.answers[OFFER] = () => numbers.shift()!
  const giving = await open()
  await giving.offer()
  giving.sharing = false
  giving.blessing = '生日快乐'
  await giving.offer()
  expect(shop.sent(OFFER)).toMatchObject([
    { member_card_id: '5', blessing: '赠你一份好礼，祝你每天都开心快乐！' }, { member_card_id: '5', blessing: '生日快乐' },
  ])
  expect(giving).toMatchObject({ sharing: true, poster: { query: { no: 'b2', source_member: 7 } } })
})

test.each([
  ['refused', () => refuse('该礼品卡已使用'), '该礼品卡已使用'], ['lost', undefined, expect.stringContaining('请求失败')],
  ['answered by a web page', interrupt, '服务器繁忙，请稍后再试'],
])('nothing is shared when the offer is %s', async (_, answer, words) => {
  shop.answers[OFFER] = answer
  const giving = await open()
  await giving.offer()
  expect(giving).toMatchObject({ sharing: false, busy: false })
  expect(shop.toasts).toEqual([words])
})
