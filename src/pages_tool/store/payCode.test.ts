// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { openPage } from '@/testing/openPage'
import { logIn, refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useFullBrightness } from './useFullBrightness'
import { usePayCode } from './usePayCode'

let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  logIn(1)
})

const PATH = '/api/pay/memberpaycode'
const answer = (auth_code: string) => ({ auth_code, barcode: '', qrcode: '', dynamic_code: '' })

test('the member isn\'t told of five failures in a row, but of the sixth and each later one, until a code arrives', async () => {
  let failing = 5
  shop.answers[PATH] = () => failing-- > 0 ? refuse('系统繁忙') : answer('28')
  const { used: code } = openPage(usePayCode)
  await code.load()
  expect([code.data?.auth_code, code.failed, shop.toasts, shop.count(PATH)]).toEqual(['28', false, [], 6])

  failing = Infinity
  await code.load()
  await code.load()
  expect([code.data?.auth_code, shop.toasts, shop.count(PATH)]).toEqual(['28', ['系统繁忙', '系统繁忙'], 13])
})

test('if the first code fails to load, the member can try again; a new code hides its number again', async () => {
  const { used: code } = openPage(usePayCode)
  await code.load()
  expect([code.failed, code.loading, shop.count(PATH)]).toEqual([true, false, 6])

  const waiting = shop.hold(PATH)
  const [first] = [code.load(), code.load()]
  code.showsNumber = true
  await flushPromises()
  waiting[0]!(answer('28'))
  await first
  expect([code.data?.auth_code, code.showsNumber, waiting.length]).toEqual(['28', false, 1])
})

test('the screen is at its brightest while the page is seen, and as before otherwise, even if the member leaves at once', async () => {
  let brightness = 0.3
  const reads: (() => void)[] = []
  globalThis.shellScript!.getScreenBrightness = () => new Promise(resolve => reads.push(() => resolve(brightness as never)))
  globalThis.shellScript!.setScreenBrightness = async (wanted: number) => void (brightness = wanted)
  const brightnessAfterReading = async () => {
    reads.splice(0).forEach(tell => tell())
    await flushPromises()
    return brightness
  }
  const { show, hide, leave } = openPage(useFullBrightness)
  hide()
  expect(await brightnessAfterReading()).toBe(0.3)
  show()
  expect(await brightnessAfterReading()).toBe(1)
  hide()
  expect(brightness).toBe(0.3)
  show()
  expect(await brightnessAfterReading()).toBe(1)
  leave()
  expect(brightness).toBe(0.3)
})
