// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { createApp } from 'vue'
import { installLastHandler, reportFailure } from './lastHandler'

test.each([
  [new Error('no answer from /api/login?refresh_token=abc&captcha_code=12&page=2\nbody: password=abc'), 'Error: no answer from /api/login?refresh_token=…&captcha_code=…&page=2'],
  ['"{"pay_password":"abc","real_name"" is not valid JSON', '"{"pay_password":"…","real_name"" is not valid JSON'],
  ['13800138000 belongs to 11010519491231002X', '… belongs to …'],
  [new TypeError('Cannot read properties of undefined (reading \'code\')'), 'TypeError: Cannot read properties of undefined (reading \'code\')'],
])('%s is reported without secrets', (failure, text) => {
  const error = vi.spyOn(console, 'error').mockReturnValue()
  reportFailure(failure)
  expect(error).toHaveBeenCalledWith('[client]', text)
})

test.each([
  'TypeError: not a link: https://a.example/mine:1:2\n    at buy (https://shop.example/assets/a1.js:1:234)\n    at https://shop.example/assets/b2.js:3:4',
  'buy@https://shop.example/assets/a1.js:1:234\n@https://shop.example/assets/b2.js:3:4',
])('a failure is reported with the places of its stack, and nothing else of it: %s', stack => {
  const error = vi.spyOn(console, 'error').mockReturnValue()
  reportFailure(Object.assign(new TypeError('not a link: https://a.example/mine:1:2'), { stack }))
  const places = 'https://shop.example/assets/a1.js:1:234\nhttps://shop.example/assets/b2.js:3:4'
  expect(error).toHaveBeenCalledWith('[client]', `TypeError: not a link: https://a.example/mine:1:2\n${places}`)
})

test('the browser\'s notice of a late change of size is not reported', () => {
  const error = vi.spyOn(console, 'error').mockClear().mockReturnValue()
  installLastHandler(createApp({}))
  for (const message of ['ResizeObserver loop completed with undelivered notifications.', 'ResizeObserver loop limit exceeded', 'Script error.']) {
    window.dispatchEvent(new ErrorEvent('error', { message }))
  }
  expect(error.mock.calls).toEqual([['[client]', 'Script error.']])
})

test('the cause of a failure is reported after it', () => {
  const error = vi.spyOn(console, 'error').mockReturnValue()
  reportFailure(new Error('the page can\'t be loaded', { cause: new TypeError('x is undefined') }))
  expect(error).toHaveBeenLastCalledWith('[client]', expect.stringMatching(/^TypeError: x is undefined/))
})
