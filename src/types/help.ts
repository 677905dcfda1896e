import type { NoFields } from './api'
import type { ShopText } from './notice'

export interface HelpClass {
  class_name: string
  child_list: HelpItem[]
}

export interface HelpItem {
  id: number
  title: string
  /** A web page that answers it; empty when the shop does so itself. */
  link_address: string
}

export interface HelpEndpoints {
  '/api/helpclass/lists': { asked: NoFields, answer: HelpClass[] }
  '/api/help/info': { asked: { id: number }, answer: ShopText }
}
