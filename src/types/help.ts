import type { NoFields } from './api'
import type { ShopText } from './notice'

interface HelpClass {
  class_name: string
  child_list: HelpItem[]
}

export interface HelpItem {
  id: number
  title: string
  /** A web page with the answer; empty or missing when the shop's own text answers it. */
  link_address?: string
}

export interface HelpEndpoints {
  '/api/helpclass/lists': { asked: NoFields, answer: HelpClass[] }
  '/api/help/info': { asked: { id: number }, answer: ShopText }
}
