/** The new orders that an escort wants to be told of. A switch changes at once, and goes back if the shop doesn't save it. */
import { computed, reactive, ref } from 'vue'
import { useCategoryTree } from '@/common/category/useCategoryTree'
import { useLoginGate } from '@/common/login/useLoginGate'
import { getCategoryVoicePrefs, getOrderRemindPrefs, saveCategoryVoicePrefs, saveOrderRemindPrefs } from '@/common/escort/reminderSwitches'
import {
  fetchMemberVoicePrefs, refreshEscortVoiceRemind, saveCategoryVoiceRemindToServer, saveDesignatedVoiceRemindToServer,
} from '@/common/escort/newOrders'
import { replenishOrderSubscribe } from '@/common/messaging/subscribeMessage'
import { ask, onlyZero, type Reply } from '@/common/ask'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { useReconnection } from '@/common/useReconnection'
import { listOf } from '@/common/values/json'
import type { Category } from '@/types/category'
import type { Flag, OrderRemindPrefs } from '@/types/member'

export function useReminders() {
  const orders = ref(getOrderRemindPrefs())
  const voices = ref(getCategoryVoicePrefs())
  const games = useCategoryTree(1)

  let loaded: Promise<void> | undefined
  async function load(): Promise<void> {
    const reply = await fetchMemberVoicePrefs()
    if (reply?.outcome !== 'accepted') loaded = undefined
    orders.value = getOrderRemindPrefs()
    voices.value = getCategoryVoicePrefs()
  }
  const loadOnce = () => void (loaded ??= load())
  useLoginGate(loadOnce)
  useReconnection(loadOnce)

  interface Switch {
    now: () => Flag
    /** Changes the switch on the phone. */
    set: (value: Flag) => void
    post: (value: Flag) => Promise<Reply>
    /** The message when no answer comes. */
    lost?: string
  }

  async function toggle({ now, set, post, lost = '设置失败' }: Switch): Promise<boolean> {
    const value = now() ? 0 : 1
    set(value)
    // The first load may still be on its way with the old value, so the switch is set again after it.
    await loaded
    set(value)
    const reply = await post(value).then(onlyZero)
    if (reply.outcome !== 'accepted') {
      set(value ? 0 : 1)
      // The shop may have saved the change although its answer got lost.
      if (reply.outcome === 'lost') await (loaded = load())
      if (now() !== value) showToast({ title: reply.outcome === 'lost' ? lost : reply.message || '设置失败' })
    }
    refreshEscortVoiceRemind()
    return now() === value
  }

  const orderSave = useBusy()
  const toggleOrders = (name: keyof OrderRemindPrefs) => orderSave.once(async () => {
    const order = { now: () => orders.value[name], set: (value: Flag) => void (orders.value = saveOrderRemindPrefs({ [name]: value })) }
    if (name === 'designated_voice_remind') return toggle({ ...order, post: value => saveDesignatedVoiceRemindToServer(value === 1) })
    const saved = await toggle({
      ...order,
      post: value => ask('/api/member/setOrderRemindSwitch', { [name]: value }, 'quiet'),
      lost: '网络异常',
    })
    if (saved && order.now()) {
      replenishOrderSubscribe(undefined, { designated: name === 'designated_order_remind', escort: name === 'escort_order_remind' })
    }
  })

  const voiceSave = useBusy()
  function toggleVoice(id: number) {
    if (!orders.value.escort_order_remind) return showToast({ title: '请先开启"护航单提醒"' })
    return voiceSave.once(() => toggle({
      now: () => voices.value[id] === 1 ? 1 : 0,
      set: value => void (voices.value = saveCategoryVoicePrefs({ [id]: value })),
      post: value => saveCategoryVoiceRemindToServer({ [id]: value }).finally(() => (voices.value = getCategoryVoicePrefs())),
    }))
  }

  return reactive({
    orders, games, toggleOrders, toggleVoice,
    /** While a switch is being saved, none of its kind can be changed: two answers could undo each other. */
    savingOrders: orderSave.busy, savingVoices: voiceSave.busy,
    voices: computed(() => listOf<Category>(games.data).map(({ category_id, category_name }) => (
      { category_id, category_name, on: orders.value.escort_order_remind === 1 && voices.value[category_id] === 1 }
    ))),
  })
}
