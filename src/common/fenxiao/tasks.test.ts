import { expect, test } from 'vitest'
import type { FenxiaoCounters, FenxiaoLevel } from '@/types/fenxiao'
import { levelInfo } from './tasks'

const nothing: FenxiaoCounters = {
  one_fenxiao_order_num: 0, one_fenxiao_total_order: '0.00', one_fenxiao_order_money: '0.00', order_num: 0, order_money: '0.00',
  one_child_num: 0, one_child_fenxiao_num: 0,
}
const level = (terms: Partial<FenxiaoLevel>): FenxiaoLevel =>
  ({ ...nothing, level_id: 1, level_num: 1, level_name: '', one_rate: '5', two_rate: '', three_rate: '', upgrade_type: 2, ...terms })

test.each([
  [5, 5, '100.00', true], [6, 5, '100.00', true], [4, 5, '80.00', false], [0, 5, '0.00', false], [9999.999, 10000, '100.00', true], [NaN, 5, '0.00', false],
])('%d of %d is %s per cent', (value, target, progress, done) => {
  expect(levelInfo(level({ order_num: target }), { ...nothing, order_num: value }).task).toMatchObject([{ progress, done }])
})

test('a level for which any task is enough needs one; a level without tasks needs none', () => {
  const terms = { order_num: 1, order_money: '1000', one_child_num: 3 }
  expect(levelInfo(level({ ...terms, upgrade_type: 1 }), { ...nothing, order_num: 2 })).toMatchObject({ complete: 1, task_num: 1, any: true })
  expect(levelInfo(level(terms), nothing)).toMatchObject({ complete: 0, task_num: 3, any: false })
  expect(levelInfo(level({}), nothing)).toMatchObject({ task: [], task_num: 0 })
})

test('tasks use the shop\'s own words, and show money with its cents', () => {
  const terms = level({ one_fenxiao_order_money: '1000' })
  expect(levelInfo(terms, nothing, { account: '奖金' }).task[0]).toMatchObject({
    desc: '下级消费产生奖金总额满1000.00元', tips: '分销商自己购买和自己推荐的直属会员购买的订单奖金总额', condition: '1000.00',
  })
  expect(levelInfo(terms, nothing).task[0]!.tips).toBe('分销商自己购买和自己推荐的直属会员购买的订单佣金总额达到1000.00元')
})
