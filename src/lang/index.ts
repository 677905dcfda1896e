/** The texts: what every page knows, and a pack for each page that has words of its own. */
import { lang as english } from './en-us/common'
import { lang as chinese } from './zh-cn/common'

/** Texts by key, or by group and name. */
export type LangPack = Readonly<Record<string, string | Readonly<Record<string, string>>>>

export const commonPacks = { 'zh-cn': chinese, 'en-us': english } satisfies Record<string, LangPack>

/** By language, area and page, such as "./zh-cn/member/address.ts"; each is loaded with its page. */
export const pagePacks = import.meta.glob<LangPack>('./*/*/*.ts', { import: 'lang' })
