import { expect, test, vi } from 'vitest'
import { openOutside } from '@/shell/phone/device'
import { knownRoute, outsideAddress, visitOutside } from './outsideAddress'

vi.mock('@/shell/phone/device')

test.each([
  ['https://help.example.com/chat?shop=1#top', 'https://help.example.com/chat?shop=1#top'],
  [' HTTP://Help.Example.com\n', 'http://help.example.com/'],
  ['https://help.example.com@evil.example/', undefined],
  ['https://user:secret@help.example.com/', undefined],
  ['java\tscript:alert(1)', undefined],
  ['data:text/html,<script>alert(1)</script>', undefined],
  ['//help.example.com/chat', undefined],
  ['/pages_tool/index/index', undefined],
  ['https://', undefined],
  ['', undefined],
  [null, undefined],
  [{ href: 'https://help.example.com' }, undefined],
])('the outside address %j is %j', (text, address) => expect(outsideAddress(text)).toBe(address))

test.each([
  ['/pages_tool/goods/detail?goods_id=1&back=%2Fa?b', '/pages_tool/goods/detail?goods_id=1&back=%2Fa?b'],
  ['pages_tool/order/list', '/pages_tool/order/list'],
  ['/pages/goods/detail?goods_id=1', '/pages_tool/goods/detail?goods_id=1'],
  ['/pages/member/info', '/pages_tool/member/info'],
  ['/pages_tool/nowhere/page', undefined],
  ['//pages_tool/order/list', undefined],
  ['https://evil.example/pages_tool/order/list', undefined],
  ['/pages_tool/../pages_tool/order/list', undefined],
  ['/toString', undefined],
  ['', undefined],
  [undefined, undefined],
])('the route %j is known as %j', (text, route) => expect(knownRoute(text)).toBe(route))

test('only a web address is opened outside', () => {
  vi.mocked(openOutside).mockResolvedValue()
  expect(visitOutside('javascript:alert(1)')).toBe(false)
  expect(openOutside).not.toHaveBeenCalled()
  expect(visitOutside('https://help.example.com/chat')).toBe(true)
  expect(openOutside).toHaveBeenCalledWith('https://help.example.com/chat')
})
