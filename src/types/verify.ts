/** Codes that members show to get their goods or services, and the work of the verifiers who check them. */
import type { PageFields } from './api'
import type { Flag, MoneyText } from './member'

export interface VerifyItem {
  img: string
  name: string
  price: MoneyText
  num: number
}

/** The goods or services that a code stands for. */
export interface VerifyInfo {
  item_array: VerifyItem[]
  /** The first entry says nothing of the order and isn't shown. */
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

/** Codes for goods that are fetched from a store, for services that are used there, and for services of a card. Some shops number them. */
export type VerifyType = 'pickup' | 'virtualgoods' | 'cardgoods'

interface Code {
  verify_code: string
}

/** All but the first are for verifiers alone. */
export interface VerifyEndpoints {
  '/api/verify/checkisverifier': { answer: Flag }
  '/api/verify/verifyInfo': { asked: Code, answer: VerifyInfo }
  '/api/verify/verify': { asked: Code, answer: null }
  '/api/verify/getVerifyType': { answer: Partial<Record<VerifyType, { name: string }>> }
  '/api/verify/lists': { asked: PageFields & { verify_type: VerifyType }, answer: { list: VerifyRecord[], page_count: number } }
}
