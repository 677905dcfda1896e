import { beforeEach, expect, test, vi } from 'vitest'
import type { ApiResponse } from '@/types/api'
import { useCaptcha } from './useCaptcha'

vi.mock('../config', () => ({ config: { baseUrl: 'https://shop.example' } }))

/** The shop's answers, in the order in which they were asked for, each given when the test says so. */
let asked: { held: string | null, answer(id: string): void }[]
const settle = () => new Promise(resolve => setTimeout(resolve))

beforeEach(() => {
  asked = []
  globalThis.shellScript = {
    showToast: () => {},
    request: (({ data }: { data: string }) => new Promise(resolve => asked.push({
      held: new URLSearchParams(data).get('captcha_id'),
      answer: id => resolve({ statusCode: 200, data: { code: 0, data: { id, img: 'data:,a\r\nb\r\nc' } } }),
    }))) as never,
  }
})

test('only the newest picture counts', async () => {
  const captcha = useCaptcha()
  void captcha.refresh()
  void captcha.refresh()
  asked[1]!.answer('second')
  await settle()
  asked[0]!.answer('first')
  await settle()
  expect([captcha.id, captcha.img]).toEqual(['second', 'data:,abc'])
  void captcha.refresh()
  expect(asked.map(({ held }) => held)).toEqual(['', '', 'second'])
})

test.each<[string, () => Promise<ApiResponse>, renewed: boolean]>([
  ['refused', async () => ({ code: -1, message: '', data: null }), true],
  ['unanswered', () => Promise.reject(new Error('offline')), true],
  ['accepted', async () => ({ code: 0, message: '', data: null }), false],
])('an attempt that is %s', async (_, reply, renewed) => {
  const captcha = useCaptcha()
  Object.assign(captcha, { id: 'held', code: '1234' })
  const send = vi.fn(reply)
  await captcha.attempt(send)
  expect(send).toHaveBeenCalledWith({ captcha_id: 'held', captcha_code: '1234' })
  expect(asked).toHaveLength(renewed ? 1 : 0)
})

test('a shop without captchas is asked for none', async () => {
  const captcha = useCaptcha(() => false)
  const send = vi.fn(() => Promise.reject(new Error('offline')))
  await captcha.attempt(send)
  expect(send).toHaveBeenCalledWith({})
  expect(asked).toEqual([])
})
