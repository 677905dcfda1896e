/** What the shop wants to know about an order and about single goods. What a buyer has told once stays when the checkout loads anew. */
import { getStorage } from '@/shell/phone/storage'
import type { FilledForms } from '@/types/checkout'
import type { FormField } from '@/types/form'
import type { Terms } from './checkoutKind'
import type { CheckoutCycle } from './useCheckoutCycle'

interface FormOnScreen {
  formData: FormField[]
  verify: () => FormField[] | false
}

type Entry = Pick<FormField, 'id' | 'val'>

export function useOrderForms(checkout: CheckoutCycle) {
  const onScreen: { order?: FormOnScreen | null, goods: Map<number, FormOnScreen>, invoice?: { verify: () => boolean } } = { goods: new Map() }
  /** What the buyer has filled in, by SKU. */
  const entered = new Map<number, Entry[]>()

  /** A form begins with what was told on the goods' page or at an earlier order. */
  function withEntries(data: Terms): Terms {
    const picked = getStorage<{ goods_id: number, form_data: Entry[] }>('goodFormData') || undefined
    return {
      ...data,
      goods_list: data.goods_list.map(line => {
        if (!line.goods_form) return line
        const entries = entered.get(line.sku_id) ?? line.form_data ?? (Number(picked?.goods_id) === line.goods_id ? picked!.form_data : [])
        const json_data = line.goods_form.json_data.map(field => ({ ...field, val: entries.find(({ id }) => id === field.id)?.val ?? field.val }))
        return { ...line, goods_form: { ...line.goods_form, json_data } }
      }),
    }
  }

  function saveForm(sku_id: number, fields: FormField[]): void {
    entered.set(sku_id, fields.map(({ id, val }) => ({ id, val })))
    checkout.paymentData = withEntries(checkout.paymentData!)
  }

  function filled(): FilledForms | undefined {
    const { system_form, goods_list = [] } = checkout.paymentData ?? {}
    const goods = goods_list.flatMap(({ sku_id, goods_form }) => {
      const form = onScreen.goods.get(sku_id)
      return goods_form && form ? [[sku_id, { form_id: goods_form.id, form_data: form.formData }] as const] : []
    })
    if (!system_form && !goods.length) return undefined
    return {
      ...system_form && { form_id: system_form.id, form_data: onScreen.order?.formData },
      ...goods.length && { goods_form: Object.fromEntries(goods) },
    }
  }

  const verify = () => [...onScreen.goods.values(), onScreen.order, onScreen.invoice].every(form => !form || form.verify())

  return { onScreen, withEntries, saveForm, filled, verify }
}
