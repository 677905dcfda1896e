/** Notices that the operator's messaging account can send, and the consent to them. */
import { config } from '../config'
import { keep, recall } from './memberMemory'

/** The notices that each scene may send, by keywords. */
const SUBSCRIBE_KEYWORDS = {
  escort: 'PEIWAN_ORDER_REMIND,ESCORT_ORDER_REMIND',
  designated: 'PEIWAN_ORDER_REMIND',
  escort_only: 'ESCORT_ORDER_REMIND',
  buyer_receive: 'MERCHANT_ORDER_RECEIVE',
  buyer_pay_virtual: 'ORDER_URGE_PAYMENT,ORDER_PAY,MERCHANT_ORDER_RECEIVE',
  buyer_pay_express: 'ORDER_URGE_PAYMENT,ORDER_PAY,ORDER_DELIVERY',
  buyer_pay_store: 'ORDER_URGE_PAYMENT,ORDER_PAY',
  buyer_pay_local: 'ORDER_URGE_PAYMENT,ORDER_PAY,ORDER_DELIVERY',
}

const templates: Readonly<Record<string, readonly (keyof typeof config.noticeTemplates)[]>> = {
  escort: ['designatedOrder', 'escortOrder'],
  designated: ['designatedOrder'],
  escort_only: ['escortOrder'],
  buyer_receive: ['buyerOrder'],
  buyer_pay_virtual: ['buyerOrder'],
}

/** @public */
export const getSubscribeKeywords = (scene: string) => (SUBSCRIBE_KEYWORDS as Readonly<Record<string, string>>)[scene] ?? ''
/** The templates of a scene, as far as the operator has set them up. */
const getSubscribeTmplIds = (scene: string) => (templates[scene] ?? []).map(name => config.noticeTemplates[name]).filter(Boolean)
/** @public */
export const getDefaultEscortTmplIds = () => getSubscribeTmplIds('escort')

const ESCORT_ORDER_PAGE_PATH = 'orderGrabbing/orderGrabbing'
const ESCORT_SUBSCRIBE_PAGE_PATHS = [ESCORT_ORDER_PAGE_PATH, 'proxyPlaying/proxyPlaying', 'gameCompanion/gameCompanion', 'my/orderList']

/** @public */
export const isEscortOrderPageUrl = (url: string) => url.includes(ESCORT_ORDER_PAGE_PATH)
export const isEscortSubscribePageUrl = (url: string) => ESCORT_SUBSCRIBE_PAGE_PATHS.some(path => url.includes(path))

export const isEscortSubscribeDone = () => Boolean(recall('escort_subscribe_authorized'))
export const markEscortSubscribeDone = () => keep('escort_subscribe_authorized', 1)

interface ConsentOptions {
  designated?: boolean
  escort?: boolean
  showToast?: boolean
}

/** No consent is needed on this phone, so `done` runs at once. */
export function requestOrderSubscribeMessage(done?: () => void, _options?: ConsentOptions): void {
  done?.()
}
/** @public */
export const requestEscortSubscribeMessage = requestOrderSubscribeMessage
/** Before an escort acts on an order: tops up the consent for its kind of notice. */
export const replenishOrderSubscribe = requestOrderSubscribeMessage

/** @public */
export const trySubscribeOrderMessages = (_scene: string, done?: () => void) => replenishOrderSubscribe(done)
/** @public */
export const subscribeMessageDirect = (_templates: readonly string[], done?: () => void) => requestOrderSubscribeMessage(done)
