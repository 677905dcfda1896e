/** The texts of single pages. They are short, so all of them load with the first page that needs some. */
import type { LangPack } from '.'

/** The packs by language, area and page, such as "./zh-cn/member/address.ts". */
export const pagePacks = import.meta.glob<LangPack>('./*/*/*.ts', { import: 'lang', eager: true })
