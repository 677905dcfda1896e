import { beforeEach, expect, test, vi } from 'vitest'
import { pagePacks } from '@/lang/pagePacks'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { pageTable } from './page/pageTable'

const pages: { route: string, title: string }[] = []
const relaunched: string[] = []
vi.mock('@/shell/stack', () => ({ topPage: () => pages.at(-1), reLaunch: async (url: string) => void relaunched.push(url) }))

let language: typeof import('./lang')

async function open(route: string, title = '') {
  await language.loadPageTexts(route)
  pages.splice(0, pages.length, { route, title })
}

beforeEach(async () => {
  pages.length = 0
  relaunched.length = 0
  vi.resetModules()
  language = await import('./lang')
})

test.each([
  ['a text of the page', 'pages_tool/member/address', 'modify', '编辑'],
  ['no text where neither the page nor the common texts have one', 'pages_tool/member/address', 'save', ''],
  ['a common text', 'pages_tool/member/address', 'common.currencySymbol', '¥'],
  ['a common text on a page without texts', 'pages_proxyPlaying/my/wallet', 'common.currencySymbol', '¥'],
  ['no text for an unknown name in a group', 'pages_tool/member/address', 'common.nothing', ''],
  ['the key on a page without texts', 'pages_proxyPlaying/my/wallet', 'save', 'save'],
  ['no title on a page without texts', 'pages_proxyPlaying/my/wallet', 'title', ''],
  ['another page\'s text for the same key', 'pages_tool/order/activist', 'emptyTips', '暂无退款记录'],
])('gives %s', async (_, route, key, text) => {
  await open('pages_tool/member/balance')
  expect(language.lang('emptyTips')).toBe('暂无余额记录')
  await open(route)
  expect(language.lang(key)).toBe(text)
})

test('an argument goes into the first of its places, even if it looks like a pattern', async () => {
  await open('pages_proxyPlaying/my/wallet')
  expect(language.lang('{1} of {0}, {0}', '$&', 'two')).toBe('two of $&, {0}')
})

test('a page shows the title of its texts and otherwise keeps its own', async () => {
  await open('pages_tool/verification/list', '核销列表')
  language.refresh()
  expect(pages[0]!.title).toBe('核销记录')
  await open('pages_promotion/bale/detail', '打包一口价')
  language.refresh()
  expect(pages[0]!.title).toBe('打包一口价')
})

test('without a page there is nothing to say or to change', () => {
  language.refresh()
  language.change('en-us')
  expect([language.lang('common.submit'), getStorage('lang'), relaunched]).toEqual(['', '', []])
})

test('another language is remembered and builds every page anew', async () => {
  await open('pages_tool/member/address')
  language.change('en-us')
  expect([getStorage('lang'), relaunched]).toEqual(['en-us', ['/pages_tool/member/index']])
  expect(['common.submit', 'modify'].map(key => language.lang(key))).toEqual(['Submit', 'modify'])
  expect(language.list()).toEqual([{ name: '简体中文', value: 'zh-cn' }, { name: 'English', value: 'en-us' }])
})

test.each([['en-us', 'Submit'], ['', '提交'], ['xx', '提交']])('a start with the stored language "%s" says %s', async (stored, text) => {
  setStorage<string>('lang', stored)
  await open('pages_tool/member/address')
  expect(language.lang('common.submit')).toBe(text)
})

test('a page that has texts says so, and has a title, without which it would not find them', () => {
  const places = Object.entries(pageTable)
    .filter(([, page]) => 'texts' in page && 'chineseTitle' in page)
    .map(([route]) => `./zh-cn/${route.split('/').slice(1).join('/')}.ts`)
  expect(places.toSorted()).toEqual(Object.keys(pagePacks).toSorted())
})
