// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { interrupt, logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { EscortSkill } from '@/types/skill'
import { formatSkillPrice } from './skills'
import { useMySkills } from './useMySkills'

let shop: ScriptedShop
let kept: EscortSkill[]
beforeEach(() => {
  shop = scriptShop()
  kept = Array.from({ length: 12 }, (_, index) => ({ goods_id: index + 1, status: 'online' }))
  shop.answers['/api/goods/dlGoodsLists'] = ({ page }) => ({ list: kept.slice(Number(page) * 10 - 10, Number(page) * 10).map(skill => ({ ...skill })) })
  shop.answers['/api/goods/goodsState'] = ({ goods_ids, goods_state }) => {
    kept.find(({ goods_id }) => String(goods_id) === goods_ids)!.status = goods_state as 'offline'
  }
  shop.answers['/api/goods/deleteGoods'] = ({ goods_ids }) => {
    kept = kept.filter(({ goods_id }) => String(goods_id) !== goods_ids)
  }
  logIn(7)
})

async function open() {
  const gone = vi.fn()
  const { used: skills } = openPage(() => useMySkills(gone))
  await skills.more()
  await skills.more()
  return { skills, gone, last: () => skills.items.at(-1)! }
}

test('the escort can take each skill offline or delete it, one at a time, also those behind the first page', async () => {
  const { skills, gone, last } = await open()
  await Promise.all([skills.change(last(), 'shelf'), skills.change(skills.items[0]!, 'delete')])
  expect([last().status, skills.items.length, shop.count('/api/goods/deleteGoods')]).toEqual(['offline', 12, 0])
  await flushPromises()
  await skills.change(last(), 'delete')
  expect([skills.items.length, gone.mock.lastCall![0].goods_id]).toEqual([11, 12])
})

test('a change whose answer got lost counts as done if the shop has made it', async () => {
  const { skills, last } = await open()
  const { '/api/goods/goodsState': change } = shop.answers
  shop.answers['/api/goods/goodsState'] = fields => {
    change!(fields)
    interrupt()
  }
  await skills.change(last(), 'shelf')
  shop.answers['/api/goods/goodsState'] = interrupt
  await skills.change(last(), 'shelf')
  shop.answers['/api/goods/goodsState'] = () => refuse('技能审核中')
  await skills.change(last(), 'shelf')
  expect([shop.toasts, last().status]).toEqual([['操作成功！', '网络异常，操作失败', '技能审核中'], 'offline'])
})

test('the escort edits a skill as the shop has it now, not as the list shows it', async () => {
  const { skills, last } = await open()
  kept.at(-1)!.base_price = 88
  expect([last().base_price, (await skills.present(last()))?.base_price]).toEqual([undefined, '88'])
  kept.pop()
  expect([await skills.present(last()), shop.toasts]).toEqual([undefined, ['技能不存在或已删除']])
})

test('a card shows its skill\'s new state even if the list was renewed before the change', async () => {
  const { skills, last } = await open()
  const asked = last()
  await skills.renew()
  shop.answers['/api/goods/dlGoodsLists'] = interrupt
  await skills.change(asked, 'shelf')
  expect(last().status).toBe('offline')
})

test.each([
  [{ base_price: 30, sweet_price: 45 }, '30-45'], [{ base_price: '30.00', sweet_price: '30.00' }, '30.00'], [{ price: 20, sweet_price: '' }, '20'],
  [{ base_price: null, sweet_price: 45 }, '45'], [{}, '0'],
])('the price of %o reads %s', (prices, text) => expect(formatSkillPrice({ goods_id: 1, status: 'online', ...prices })).toBe(text))
