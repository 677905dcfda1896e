import { expect, it } from 'vitest'
import { exchangeCost, stockText } from './exchange'

it.each([
  ['points alone', { point: 300, pay_type: 0, price: '12.50' }, { point: 300, cents: 0 }],
  ['points and money, in a list', { point: 300, pay_type: 1, price: '12.50' }, { point: 300, cents: 1250 }],
  ['the same on its own page, where the price is another', { point: 300, pay_type: 1, price: '99.00', exchange_price: '12.50' }, { point: 300, cents: 1250 }],
])('an exchange costs %s', (_, item, cost) => {
  expect(exchangeCost(item)).toEqual(cost)
})

it.each([[-1, '无限'], [0, '0件'], [8, '8件'], [undefined, '0件']])('a stock of %s reads %s', (stock, text) => {
  expect(stockText(stock, '件')).toBe(text)
})
