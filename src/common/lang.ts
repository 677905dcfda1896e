/** The texts of pages and components, by key. */
import { commonPacks, type LangPack } from '@/lang'
import { currentPage } from '@/shell/page'
import { setPageTitle } from '@/shell/pageActions'
import { reLaunch, topPage } from '@/shell/stack'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { pageStyle } from './page/pageTable'

export type Language = keyof typeof commonPacks

const langList: readonly Language[] = ['zh-cn', 'en-us']

let current: Language | undefined
const language = () => current ??= storedLanguage()

function storedLanguage(): Language {
  const stored = getStorage('lang')
  return stored && langList.includes(stored) ? stored : 'zh-cn'
}

let pagePacks: Readonly<Record<string, LangPack>> = {}

/** The file with a page's texts: the page's route without its first folder. */
const packOf = (route: string) => `./${language()}/${route.split('/').slice(1).join('/')}.ts`

/** A page's title in the present language; undefined where the page has no texts in it, empty where the page gives its title itself. */
export const pageTitle = (route: string) => language() === 'zh-cn' ? pageStyle(route)?.chineseTitle : undefined

/** Fetches the texts of a page; they must be at hand when it is drawn. */
export async function loadPageTexts(route: string): Promise<void> {
  if (pageStyle(route)?.texts) ({ pagePacks } = await import('@/lang/pagePacks'))
}

function textsOf(route: string): LangPack | undefined {
  const title = pageTitle(route)
  return title === undefined ? undefined : { title, ...pagePacks[packOf(route)] }
}

/**
 * The text for a key on the page that asks; outside set-up and drawing that is the top page.
 * Each further argument takes the place of "{0}", "{1}" and so on.
 */
export function lang(key: string, ...args: string[]): string {
  const page = currentPage() ?? topPage()
  if (!page) return ''
  const text = find(key, commonPacks[language()], textsOf(page.route)) ?? ''
  return args.reduce((filled, argument, place) => filled.replace(`{${place}}`, () => argument), text)
}

/** A page's own texts replace common ones. A page without any shows the keys it asks for, but never as its title. */
function find(key: string, common: LangPack, own: LangPack | undefined): string | undefined {
  const [group = '', name] = key.split('.')
  const texts = own && { ...common, ...own }
  if (texts && (name === undefined || group in texts)) return entry(texts, group, name)
  if (/common\.|tabBar\./.test(key)) return entry(common, group, name)
  return key === 'title' ? '' : key
}

function entry(pack: LangPack, group: string, name = ''): string | undefined {
  const value = pack[group]
  return typeof value === 'object' ? value[name] : name ? undefined : value
}

/** Gives the top page the title of its texts again; without one it keeps what it has. */
export const refresh = () => title(lang('title'))

/** Titles the top page, for good. A page that learns its title from a late reply sets it on its own record: `usePage().title`. */
export function title(text?: string): void {
  if (text) setPageTitle(text)
}

/** The languages for a choice, by their own names. */
export const list = () => langList.map(value => ({ name: commonPacks[value].common.name, value }))

/** Goes on in another language, with every page built anew. */
export function change(code: Language): void {
  if (!topPage()) return
  setStorage('lang', code)
  current = storedLanguage()
  refresh()
  void reLaunch('/pages_tool/member/index').catch(() => {})
}
