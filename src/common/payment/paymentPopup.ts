import type { Ref } from 'vue'

/** The `Payment` of a page, by `useTemplateRef`. */
export type PaymentPopup = Readonly<Ref<{ getPayInfo(out_trade_no: string): Promise<unknown> } | null | undefined>>
