/** The texts that all pages share. */
import { lang as english } from './en-us/common'
import { lang as chinese } from './zh-cn/common'

/** Texts by key, or by group and name. */
export type LangPack = Readonly<Record<string, string | Readonly<Record<string, string>>>>

export const commonPacks = { 'zh-cn': chinese, 'en-us': english } satisfies Record<string, LangPack>
