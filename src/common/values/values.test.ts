import { expect, test } from 'vitest'
import { moneyFormat, toCents } from './cents'
import { countDown, getTimeStr, timeStampTurnTime, timeTurnTimeStamp } from './time'
import { bezier, deepClone, generateUUID } from './values'
import { getDistance } from '../phone/location'
import { colourBlend, lightenDarkenColor } from '../theme/colour'

test('times as texts and back', () => {
  const moment = new Date(2023, 10, 15, 6, 13, 20).getTime() / 1000
  expect(timeStampTurnTime(moment)).toBe('2023-11-15 06:13:20')
  expect(timeStampTurnTime(moment, 'm月d日')).toBe('11月15日')
  expect([0, -5, ''].map(none => timeStampTurnTime(none))).toEqual(['', '', ''])
  expect(timeTurnTimeStamp('2023-11-15 06:13:20')).toBe(moment)
  expect(timeTurnTimeStamp('2023-11')).toBe(new Date(2023, 10, 0).getTime() / 1000)
  expect(getTimeStr(25 * 3600 + 5 * 60)).toBe('25:05')
})

test.each([
  [90061, { d: '01', h: '01', i: '01', s: '01' }],
  [10 * 86400 + 11 * 3600, { d: 10, h: 11, i: '00', s: '00' }],
  [0, { d: '00', h: '00', i: '00', s: '00' }],
  [Number.NaN, { d: '00', h: '00', i: '00', s: '00' }],
])('%i seconds are left', (seconds, parts) => {
  expect(countDown(seconds)).toEqual(parts)
})

test.each([
  ['12.50', 1250], [0.1 + 0.2, 30], ['1.005', 101], ['-3.2', -320], [7, 700], ['', 0], [undefined, 0], ['.5', 50],
])('%s is %i cents', (amount, cents) => {
  expect(toCents(amount)).toBe(cents)
})

test('money is shown with two places, words as they are', () => {
  expect([3, 1.005, '12abc', '', 'free'].map(value => moneyFormat(value))).toEqual(['3.00', '1.00', '12.00', '', 'free'])
})

test('a deep copy shares nothing', () => {
  const original = { list: [{ a: 1 }], none: null }
  const copy = deepClone(original)
  copy.list[0]!.a = 2
  expect(original.list[0]!.a).toBe(1)
  expect(copy.none).toEqual({})
  expect(() => deepClone('text' as never)).toThrow('obj 不是一个对象！')
})

test('places, colours and the flight into the cart', () => {
  expect(getDistance(0, 0, 0, 1)).toBe(111.3195)
  expect(colourBlend('#F4391c', '#ffffff', 0.9)).toBe('#feebe8')
  expect(colourBlend('#000000', '#ffffff', 2)).toBe('#ffffff')
  expect([0, 300, -300].map(amount => lightenDarkenColor('#0a0b0c', amount))).toEqual(['#0a0b0c', '#ffffff', '#000000'])
  const flight = (control: number, end: number) => bezier([{ x: 0, y: 0 }, { x: control, y: -100 }, { x: end, y: 0 }], 2).bezier_points
  expect(flight(50, 100)).toEqual([{ x: 50, y: -50 }, { x: 100, y: 0 }])
  // The cart lies nearly below the button.
  expect(flight(50, 20)).toEqual([{ x: 30, y: -50 }, { x: 20, y: 0 }])
  expect(generateUUID()).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/)
})
