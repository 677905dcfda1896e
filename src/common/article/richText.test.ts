// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { htmlToRichNodes } from './richText'

vi.mock('../config', () => ({ config: { imgDomain: 'https://img.example', h5Domain: 'https://shop.example/h5' } }))

test.each([
  ['upload/a.jpg', undefined],
  ['https://img.example/upload/a.jpg', undefined],
  ['https://img.example.cn/a.jpg', 'no-referrer'],
])('only the shop\'s own picture server learns which page asks: %s', (address, referrerpolicy) => {
  expect(htmlToRichNodes(`<img src="${address}">`)).toMatchObject([{ children: [{ attributes: { referrerpolicy } }] }])
})
