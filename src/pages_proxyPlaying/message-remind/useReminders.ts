/** Which new orders an escort wants to be told of. Each switch changes at once; what the shop doesn't take over is taken back. */
import { computed, reactive, ref } from 'vue'
import { useCategoryTree } from '@/common/category/useCategoryTree'
import { changeMember } from '@/common/login/session'
import { useLoginGate } from '@/common/login/useLoginGate'
import { getCategoryVoicePrefs, getOrderRemindPrefs, saveCategoryVoicePrefs, saveOrderRemindPrefs } from '@/common/messaging/escortRemindPrefs'
import {
  fetchMemberVoicePrefs, refreshEscortVoiceRemind, saveCategoryVoiceRemindToServer, saveDesignatedVoiceRemindToServer,
} from '@/common/messaging/escortVoiceRemind'
import { replenishOrderSubscribe } from '@/common/messaging/subscribeMessage'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { listOf } from '@/common/values/json'
import type { ApiResponse } from '@/types/api'
import type { Category } from '@/types/category'
import type { Flag, OrderRemindPrefs } from '@/types/member'

export function useReminders() {
  const orders = ref(getOrderRemindPrefs())
  const voices = ref(getCategoryVoicePrefs())
  const games = useCategoryTree(1)

  let loaded: Promise<void> | undefined
  async function load(): Promise<void> {
    await fetchMemberVoicePrefs()
    orders.value = getOrderRemindPrefs()
    voices.value = getCategoryVoicePrefs()
  }
  useLoginGate(() => void (loaded ??= load()))

  /** `set` changes the switch on the phone. */
  async function save(set: (value: Flag) => void, value: Flag, post: () => Promise<ApiResponse | null | undefined>, lost = '设置失败'): Promise<boolean> {
    set(value)
    // An answer that is still to come knows only the switch as it was.
    await loaded
    set(value)
    const reply = await post()
    if (reply?.code === 0) return true
    set(value ? 0 : 1)
    showToast({ title: reply ? reply.message || '设置失败' : lost })
    // The shop may have done it all the same.
    if (!reply) loaded = load()
    return false
  }

  const orderSave = useBusy()
  const toggleOrders = (name: keyof OrderRemindPrefs) => orderSave.once(async () => {
    const value = orders.value[name] ? 0 : 1
    const set = (value: Flag) => void (orders.value = saveOrderRemindPrefs({ [name]: value }))
    if (name === 'designated_voice_remind') return save(set, value, () => saveDesignatedVoiceRemindToServer(value === 1))
    const saved = await save(set, value, () => changeMember('/api/member/setOrderRemindSwitch', { [name]: value }), '网络异常')
    if (!saved) return
    if (value) replenishOrderSubscribe(undefined, { designated: name === 'designated_order_remind', escort: name === 'escort_order_remind' })
    refreshEscortVoiceRemind()
  })

  const voiceSave = useBusy()
  function toggleVoice(id: number) {
    if (!orders.value.escort_order_remind) return showToast({ title: '请先开启"护航单提醒"' })
    return voiceSave.once(async () => {
      const value = voices.value[id] === 1 ? 0 : 1
      const set = (value: Flag) => void (voices.value = saveCategoryVoicePrefs({ [id]: value }))
      await save(set, value, () => saveCategoryVoiceRemindToServer({ [id]: value }))
    })
  }

  return reactive({
    orders, games, toggleOrders, toggleVoice,
    voices: computed(() => listOf<Category>(games.data).map(({ category_id, category_name }) => (
      { category_id, category_name, on: orders.value.escort_order_remind === 1 && voices.value[category_id] === 1 }
    ))),
  })
}
