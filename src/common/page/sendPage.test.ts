// @vitest-environment happy-dom
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { onShareRecord } from '@/shell/page'
import { openPage } from '@/testing/openPage'
import { scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { sendPage } from './sendPage'

let shop: ScriptedShop
let copied: string[]
beforeEach(() => {
  shop = scriptShop()
  copied = []
  globalThis.shellScript!.setClipboard = async (text: string) => void copied.push(text)
})
afterEach(() => vi.unstubAllGlobals())

const send = (path: string) => sendPage(openPage(() => onShareRecord(() => ({ title: '来拼团', path }))).page)
const whole = 'https://shop.example/h5/pages_tool/goods/detail?goods_id=3'
const COPIED = '链接已复制，快去发给好友吧'
const fail = (name: string) => () => Promise.reject(new DOMException('', name))

test.each([
  ['has a menu for it', async () => {}, [], []],
  ['had its menu put away', fail('AbortError'), [], []],
  ['still shows the menu of an earlier tap', fail('InvalidStateError'), [], []],
  ['refuses it', fail('NotAllowedError'), [whole], [COPIED]],
  ['has no menu', undefined, [whole], [COPIED]],
])('a phone that %s', async (_, share, taken, told) => {
  const menu = share && vi.fn(share)
  vi.stubGlobal('navigator', { share: menu })
  await send('/pages_tool/goods/detail?goods_id=3')
  if (menu) expect(menu).toHaveBeenCalledWith({ title: '来拼团', text: '来拼团', url: whole })
  expect(copied).toEqual(taken)
  expect(shop.toasts).toEqual(told)
})

test('a whole address travels as it is; one that can\'t be copied is not called sent', async () => {
  vi.stubGlobal('navigator', {})
  await send('https://elsewhere.example/signin')
  expect(copied).toEqual(['https://elsewhere.example/signin'])
  globalThis.shellScript!.setClipboard = () => Promise.reject(new Error('refused'))
  await send('/pages_tool/goods/detail?goods_id=3')
  expect(shop.toasts).toEqual([COPIED, '分享失败，请稍后重试'])
})
