/** The client's settings; an operator gives them at build time. */
import { pageOrigin } from '@/shell/phone/system'

/** A setting that still holds a placeholder is not configured. */
const configured = (setting: string | undefined) => setting && !setting.includes('{{') ? setting : undefined
/** An address without the slash at its end, since paths are appended to it. */
const base = (setting: string | undefined) => configured(setting)?.replace(/\/+$/, '')

const baseUrl = base(import.meta.env.TAVRIN_BASE_URL) ?? pageOrigin()

export const config = {
  /** The shop server; without a setting the address that the page came from. */
  baseUrl,
  imgDomain: base(import.meta.env.TAVRIN_IMG_DOMAIN) ?? baseUrl,
  /** Base of the web links that shares and posters carry. */
  h5Domain: base(import.meta.env.TAVRIN_H5_DOMAIN) ?? `${baseUrl}/h5`,
  /** The messaging socket; when empty it is derived from the shop server's address. */
  webSocket: configured(import.meta.env.TAVRIN_WEB_SOCKET) ?? '',
  /** Notices of the operator's messaging account. */
  noticeTemplates: {
    designatedOrder: configured(import.meta.env.TAVRIN_DESIGNATED_ORDER_TEMPLATE) ?? '',
    escortOrder: configured(import.meta.env.TAVRIN_ESCORT_ORDER_TEMPLATE) ?? '',
    buyerOrder: configured(import.meta.env.TAVRIN_BUYER_ORDER_TEMPLATE) ?? '',
  },
  /** Decorated lists of goods by price that name no category show this one. */
  priceCategory: Number(configured(import.meta.env.TAVRIN_PRICE_CATEGORY)) || 72,
  /** Recharging outside the client: the operator's page for it, and the picture of the code that leads to the operator's account. */
  officialRecharge: {
    url: configured(import.meta.env.TAVRIN_RECHARGE_URL) ?? `${baseUrl}/official-recharge-h5/`,
    code: configured(import.meta.env.TAVRIN_RECHARGE_CODE) ?? 'upload/code/official-account.png',
  },
  /** The company that runs the shop, as the agreements name it. They leave out what isn't set. */
  operator: {
    company: configured(import.meta.env.TAVRIN_COMPANY) ?? '',
    code: configured(import.meta.env.TAVRIN_COMPANY_CODE) ?? '',
    mail: configured(import.meta.env.TAVRIN_SUPPORT_MAIL) ?? '',
    phone: configured(import.meta.env.TAVRIN_SUPPORT_PHONE) ?? '',
    address: configured(import.meta.env.TAVRIN_POSTAL_ADDRESS) ?? '',
    /** The authorities that members can complain to, separated by ";". */
    regulators: configured(import.meta.env.TAVRIN_REGULATORS) ?? '',
    /** The date of the agreements' present version. */
    date: configured(import.meta.env.TAVRIN_AGREEMENTS_DATE) ?? '',
  },
  pingInterval: 1500,
  version: '5.4.1',
  storagePrefix: 'h5_',
} as const
