/** Codes that customers show where something is handed over to them, and what verifiers do with them. */
import type { PageFields } from './api'
import type { Flag, MoneyText } from './member'

export interface VerifyItem {
  img: string
  name: string
  price: MoneyText
  num: number
}

/** What a code stands for. */
export interface VerifyInfo {
  item_array: VerifyItem[]
  /** The first says nothing of the order and isn't shown. */
  remark_array?: { title: string, value?: string }[]
  verify_type_name: string
  /** 0 while the code is still to be used. */
  is_verify: Flag
  verifier_name: string
  verify_time: number
}

/** A code that has been written off. */
export interface VerifyRecord extends Pick<VerifyInfo, 'item_array' | 'verifier_name' | 'verify_time'> {
  verify_code: string
}

interface Code {
  verify_code: string
}

/** All but the first are for verifiers alone. */
export interface VerifyEndpoints {
  '/api/verify/checkisverifier': { answer: Flag }
  '/api/verify/verifyInfo': { asked: Code, answer: VerifyInfo }
  '/api/verify/verify': { asked: Code, answer: null }
  /** The kinds of codes by their own codes, such as "pickup" for goods that are fetched from a store. Some shops number them. */
  '/api/verify/getVerifyType': { answer: Record<string, { name: string }> }
  '/api/verify/lists': { asked: PageFields & { verify_type: string }, answer: { list: VerifyRecord[], page_count: number } }
}
