/// <reference types="vite/client" />

/** Settings that an operator gives at build time. */
interface ImportMetaEnv {
  readonly TAVRIN_BASE_URL?: string
  readonly TAVRIN_IMG_DOMAIN?: string
  readonly TAVRIN_H5_DOMAIN?: string
  readonly TAVRIN_WEB_SOCKET?: string
  readonly TAVRIN_PRICE_CATEGORY?: string
  readonly TAVRIN_DESIGNATED_ORDER_TEMPLATE?: string
  readonly TAVRIN_ESCORT_ORDER_TEMPLATE?: string
  readonly TAVRIN_BUYER_ORDER_TEMPLATE?: string
  readonly TAVRIN_RECHARGE_URL?: string
  readonly TAVRIN_RECHARGE_CODE?: string
  readonly TAVRIN_COMPANY?: string
  readonly TAVRIN_COMPANY_CODE?: string
  readonly TAVRIN_SUPPORT_MAIL?: string
  readonly TAVRIN_SUPPORT_PHONE?: string
  readonly TAVRIN_POSTAL_ADDRESS?: string
  readonly TAVRIN_REGULATORS?: string
  readonly TAVRIN_AGREEMENTS_DATE?: string
}

/** Names of fields, separated by blanks, by what they hold: see `scripts/fieldKinds.ts`. */
declare module 'virtual:field-kinds' {
  const names: Record<string, string>
  export default names
}
