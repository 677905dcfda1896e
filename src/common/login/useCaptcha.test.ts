// @vitest-environment happy-dom
import { beforeEach, expect, test, vi } from 'vitest'
import { openPage } from '@/testing/openPage'
import { scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { lost, type Reply } from '../ask'
import * as captchas from './useCaptcha'

const CAPTCHA = '/api/captcha/captcha'
let shop: ScriptedShop
const useCaptcha = (isWanted?: () => boolean) => openPage(() => captchas.useCaptcha(isWanted)).used
const settle = () => new Promise(resolve => setTimeout(resolve))

beforeEach(() => void (shop = scriptShop()))

test('only the newest picture counts', async () => {
  const pictures = shop.hold(CAPTCHA)
  const captcha = useCaptcha()
  void captcha.refresh()
  void captcha.refresh()
  pictures[1]!({ id: 'second', img: 'data:,a\r\nb\r\nc' })
  await settle()
  pictures[0]!({ id: 'first', img: '' })
  await settle()
  expect([captcha.id, captcha.img]).toEqual(['second', 'data:,abc'])
  void captcha.refresh()
  expect(shop.sent(CAPTCHA).map(({ captcha_id }) => captcha_id)).toEqual(['', '', 'second'])
})

test.each<[Reply['outcome'], renewed: boolean, Reply]>([
  ['refused', true, { outcome: 'refused', code: -1, message: '', detail: null, told: false }],
  ['lost', true, lost],
  ['accepted', false, { outcome: 'accepted', code: 0, message: '', data: null }],
])('after an attempt that is %s, another captcha is fetched: %s', async (_, renewed, reply) => {
  const captcha = useCaptcha()
  Object.assign(captcha, { id: 'held', code: '1234' })
  const send = vi.fn(async () => reply)
  await captcha.attempt(send)
  expect(send).toHaveBeenCalledWith({ captcha_id: 'held', captcha_code: '1234' })
  expect(shop.count(CAPTCHA)).toBe(renewed ? 1 : 0)
})

test('a shop without captchas is asked for none', async () => {
  const captcha = useCaptcha(() => false)
  const send = vi.fn(async () => lost)
  await captcha.attempt(send)
  expect(send).toHaveBeenCalledWith({})
  expect(shop.asked).toEqual([])
})
