/** The platforms through which the shop takes money. */
import { computed, reactive, ref, shallowRef } from 'vue'
import type { PayTypeCode } from '@/types/payment'
import { ask } from '../ask'

interface PayType {
  type: PayTypeCode
  name: string
  icon: string
}

const known: PayType[] = [
  { type: 'wechatpay', name: '微信支付', icon: 'wechat-pay-fill' },
  { type: 'alipay', name: '支付宝支付', icon: 'alipay-fill' },
]

export function usePayTypes() {
  const payTypeList = shallowRef(known)
  /** By its name, since the list may shrink after the member has chosen. */
  const chosen = ref<PayTypeCode>()

  const ready = ask('/api/pay/type', 'twice').then(({ data: answer }) => {
    if (answer) payTypeList.value = known.filter(({ type }) => (answer.pay_type || '').includes(type))
  })

  return reactive({
    payTypeList, ready,
    payIndex: computed({
      get: () => Math.max(0, payTypeList.value.findIndex(({ type }) => type === chosen.value)),
      set: index => (chosen.value = payTypeList.value[index]?.type),
    }),
  })
}

export type PayTypes = ReturnType<typeof usePayTypes>
