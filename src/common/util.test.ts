import { beforeEach, expect, test, vi } from 'vitest'
import { setDefaultImg, store } from '@/store/state'

vi.mock('./config', () => ({ config: { baseUrl: 'https://shop.example', imgDomain: 'https://img.example', h5Domain: 'https://shop.example/h5', storagePrefix: 'h5_' } }))
const util = await import('./util')

beforeEach(() => setDefaultImg({ goods: 'upload/default.png', head: '', store: '', article: '' }))

test.each([
  ['', undefined, ''],
  ['a/b.jpg,c.jpg', undefined, 'https://img.example/a/b.jpg'],
  ['a/b.jpg', 'mid', 'https://img.example/a/b_MID.jpg'],
  ['a.dir/b', 'mid', 'https://img.example/a.dir/b'],
  ['http://cdn.example/b.jpg?v=1.2', 'small', 'https://cdn.example/b_SMALL.jpg?v=1.2'],
  ['https://cdn.example/picture', 'big', 'https://cdn.example/picture'],
  ['upload/default.png', 'mid', 'https://img.example/upload/default.png'],
] as const)('the picture %s in size %s is at %s', (path, size, address) => {
  expect(util.img(path, size && { size })).toBe(address)
})

test('times as texts and back', () => {
  const moment = new Date(2023, 10, 15, 6, 13, 20).getTime() / 1000
  expect(util.timeStampTurnTime(moment)).toBe('2023-11-15 06:13:20')
  expect(util.timeStampTurnTime(moment, 'm月d日')).toBe('11月15日')
  expect([0, -5, ''].map(none => util.timeStampTurnTime(none))).toEqual(['', '', ''])
  expect(util.timeTurnTimeStamp('2023-11-15 06:13:20')).toBe(moment)
  expect(util.timeTurnTimeStamp('2023-11')).toBe(new Date(2023, 10, 0).getTime() / 1000)
  expect(util.getTimeStr(25 * 3600 + 5 * 60)).toBe('25:05')
})

test.each([
  [90061, { d: '01', h: '01', i: '01', s: '01' }],
  [10 * 86400 + 11 * 3600, { d: 10, h: 11, i: '00', s: '00' }],
  [0, { d: '00', h: '00', i: '00', s: '00' }],
  [Number.NaN, { d: '00', h: '00', i: '00', s: '00' }],
])('%i seconds are left', (seconds, parts) => {
  expect(util.countDown(seconds)).toEqual(parts)
})

test.each([
  ['12.50', 1250], [0.1 + 0.2, 30], ['1.005', 101], ['-3.2', -320], [7, 700], ['', 0], [undefined, 0], ['.5', 50],
])('%s is %i cents', (amount, cents) => {
  expect(util.toCents(amount)).toBe(cents)
})

test('money is shown with two places, words as they are', () => {
  expect([3, 1.005, '12abc', '', 'free'].map(value => util.moneyFormat(value))).toEqual(['3.00', '1.00', '12.00', '', 'free'])
})

test('a deep copy shares nothing', () => {
  const original = { list: [{ a: 1 }], none: null }
  const copy = util.deepClone(original)
  copy.list[0]!.a = 2
  expect(original.list[0]!.a).toBe(1)
  expect(copy.none).toEqual({})
  expect(() => util.deepClone('text' as never)).toThrow('obj 不是一个对象！')
})

test('places, colours and the flight into the cart', () => {
  expect(util.getDistance(0, 0, 0, 1)).toBe(111.3195)
  expect(util.colourBlend('#F4391c', '#ffffff', 0.9)).toBe('#feebe8')
  expect(util.colourBlend('#000000', '#ffffff', 2)).toBe('#ffffff')
  expect([0, 300, -300].map(amount => util.lightenDarkenColor('#0a0b0c', amount))).toEqual(['#0a0b0c', '#ffffff', '#000000'])
  const { bezier_points } = util.bezier([{ x: 0, y: 0 }, { x: 50, y: -100 }, { x: 100, y: 0 }], 2)
  expect(bezier_points.map(({ x, y }) => [Math.round(x), Math.round(y)])).toEqual([[50, -50], [100, 0]])
  expect(util.generateUUID()).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/)
})

test('pictures are sent one after the other until one fails', async () => {
  const sent: string[] = []
  const toasts: string[] = []
  const done = vi.fn()
  globalThis.shellScript = {
    chooseImages: async () => ['blob:1', 'blob:2', 'blob:3'],
    showToast: ({ title }: { title: string }) => toasts.push(title),
    uploadFile: (async ({ url, filePath, formData }: { url: string, filePath: string, formData: Record<string, string> }) => {
      sent.push(filePath)
      expect(url).toBe('https://shop.example/api/upload/chatimg')
      expect(formData).toMatchObject({ app_type: 'app', token: store.token })
      const refused = filePath === 'blob:2' && toasts.length === 0
      return { statusCode: 200, data: JSON.stringify(refused ? { code: -1, message: '图片太大' } : { code: 0, data: { pic_path: filePath } }) }
    }) as never,
  }
  await util.upload(3, { path: 'chatimg' }, done)
  expect([sent, toasts]).toEqual([['blob:1', 'blob:2'], ['图片太大']])
  expect(done).not.toHaveBeenCalled()
  await util.upload(3, { path: 'chatimg' }, done)
  expect(done).toHaveBeenCalledWith(['blob:1', 'blob:2', 'blob:3'])
})
