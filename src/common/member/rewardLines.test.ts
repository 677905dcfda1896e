import { expect, test } from 'vitest'
import type { Award } from '@/types/gift'
import { readAnswer } from '../values/reading'
import { giftLines, registerLines, type RewardLine } from './rewardLines'

const texts = (lines: RewardLine[]) => lines.map(({ amount, unit, use }) => `${amount}${unit} ${use}`)
const award = (fields: object) => ({ point: 0, balance_type: 0, balance: '0.00', balance_money: '0.00', coupon_list: [], ...fields }) as Award
const spending = '用于下单时抵现或兑换商品等'

test.each<[Parameters<typeof giftLines>[1], object, string[]]>([
  ['festival', { point: '10', balance: '10.00' }, ['10积分 用于参与活动购买商品时抵扣', '10元红包 不可提现红包']],
  ['birthday', { point: '10.00', balance: '10.00' }, [`10积分 ${spending}`, '10元红包 不可提现红包']],
  ['festival', { balance_type: 1, balance: '3.00', balance_money: '12.50' }, ['12.50元红包 可提现红包']],
  ['birthday', { balance_type: '1', balance_money: '12.50' }, ['12.5元红包 可提现红包']],
  ['festival', { balance: '0.05' }, ['0.05元红包 不可提现红包']],
  ['festival', { coupon_list: [{ type: 'reward', money: '5.00' }, { type: 'discount', discount: '8.50' }, { type: 'other' }] }, [`5元优惠劵 ${spending}`, `8.50折 ${spending}`, ` ${spending}`]],
  ['birthday', { coupon_list: '' }, []],
])('a %s gift of %o', (gift, fields, lines) => expect(texts(giftLines(readAnswer(award(fields)), gift))).toEqual(lines))

test('a new member\'s coupons say what they are good for', () => {
  const coupon_list = [{ coupon_name: '见面礼', type: 'reward', money: '5.00', at_least: '0.00' }, { coupon_name: '九折', type: 'discount', discount: 9, at_least: '100.00' }]
  expect(texts(registerLines({ point: 10, growth: 0, balance: '0.00', coupon_list }))).toEqual([`10积分 ${spending}`, '见面礼 无门槛，减5', '九折 满100打9折'])
})
