/** The texts of single pages: few words each, so all come together with the first page that has some. */
import type { LangPack } from '.'

/** By language, area and page, such as "./zh-cn/member/address.ts". */
export const pagePacks = import.meta.glob<LangPack>('./*/*/*.ts', { import: 'lang', eager: true })
