import { expect, test } from 'vitest'
import { formatIdCard, isIdCard } from './idCard'

test.each([
  ['110101a', '110101'],
  ['11010119900307001x', '11010119900307001X'],
  // Only the 18th place may hold an X.
  ['1101011990030700x', '1101011990030700'],
  ['11010a19900307001X9', '1101019900307001X'],
  ['11010119900307001Y', '11010119900307001'],
])('"%s" becomes "%s" while the escort types it', (typed, text) => expect(formatIdCard(typed)).toBe(text))

test.each([
  ['11010119900307001X', true],
  ['110101199002310012', true],
  ['010101199003070012', false],
  ['110101199013070012', false],
  ['110101199003320012', false],
  ['110101210003070012', false],
  ['11010119900307001', false],
])('"%s" can be the number of a card: %s', (text, can) => expect(isIdCard(text)).toBe(can))
