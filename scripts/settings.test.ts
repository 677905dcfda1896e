import { expect, test } from 'vitest'
import { checked } from './settings'

test.each([
  ['TAVRIN_BASE_URL', 'shop.example'],
  ['TAVRIN_BASE_URL', 'shop.example:8080'],
  ['TAVRIN_IMG_DOMAIN', 'https://'],
  ['TAVRIN_WEB_SOCKET', 'https://shop.example/wss'],
  ['TAVRIN_BASE_PATH', 'https://m.shop.example/h5/'],
])('the build refuses the setting %s when it is "%s"', (name, value) => {
  expect(() => checked({ [name]: value })).toThrow(`${name} is "${value}"`)
})

test('the build refuses a setting whose name is misspelt', () => {
  expect(() => checked({ TAVRIN_BASE_URI: 'https://shop.example' })).toThrow('TAVRIN_BASE_URI')
})

test('the build takes whole addresses, and passes over settings that are empty or still placeholders', () => {
  const given = { TAVRIN_BASE_URL: 'http://127.0.0.1:8123', TAVRIN_WEB_SOCKET: 'wss://shop.example', TAVRIN_BASE_PATH: 'h5' }
  expect(checked({ ...given, TAVRIN_IMG_DOMAIN: '{{imgDomain}}', TAVRIN_H5_DOMAIN: '' })).toEqual(given)
})
