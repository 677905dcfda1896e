/** What a member asks for who wants company, and its way to a paid order. */
import { computed, reactive, shallowRef } from 'vue'
import { useCategoryTree } from '@/common/category/useCategoryTree'
import { openLogin } from '@/common/login/session'
import { sendRequest } from '@/common/request'
import { showToast } from '@/common/toast'
import { useBusy } from '@/common/useBusy'
import { setStorage } from '@/shell/storage'
import { store } from '@/store/state'
import type { Category } from '@/types/category'
import type { PublishOrder } from '@/types/hiring'
import { escortsFor, type PwInfo } from './escorts'

const sexes = { 不限: 0, 男: 1, 女: 2 } as const

/** A plain number above 0 with at most two decimals. */
const isAmount = (text: string) => /^\d{1,6}(\.\d{1,2})?$/.test(text) && Number(text) > 0

/** `pay` asks for the payment of a serial, and promises whether it could. */
export function usePublishOrder(pay: (out_trade_no: string) => Promise<boolean>) {
  const games = useCategoryTree(1)
  const picked = shallowRef<Category>()
  const selectedCategory = computed(() => picked.value ?? games.data?.[0])

  const formData = reactive({ store_id: '' as number | '', pwName: '', gender: '不限' as PwInfo['gender'], hours: '1', price: '', otherRequirements: '' })
  /** What the chosen escort asks for; the member may have typed another price since. */
  let asked = ''
  function choose(escort: PwInfo | undefined): void {
    Object.assign(formData, { store_id: escort?.id ?? '', pwName: escort?.name ?? '', gender: escort?.gender ?? '不限' })
    if (escort?.price) formData.price = asked = String(Number(escort.price))
  }

  /** The chosen escort stays only if he plays this game too. */
  async function selectedGame(game: Category): Promise<void> {
    const before = formData.store_id
    if (game.category_id !== selectedCategory.value?.category_id) choose(undefined)
    picked.value = game
    if (!before || formData.store_id) return
    const same = (await escortsFor(game.category_id).catch(() => [])).find(({ id }) => id === before)
    if (same && picked.value === game && !formData.store_id) choose({ ...same, price: formData.price === asked ? same.price : undefined })
  }

  /** What has been published and not been paid for, as it was sent. */
  let published = { order: '', out_trade_no: '' }
  const { busy, once } = useBusy()

  const submitForm = () => once(async () => {
    const [hour, price] = [String(formData.hours).trim(), String(formData.price).trim()]
    if (!selectedCategory.value) return showToast({ title: '请选择游戏品类' })
    if (!hour) return showToast({ title: '请输入需求小时数' })
    if (!isAmount(hour)) return showToast({ title: '小时数需大于0，最多保留两位小数' })
    if (!price) return showToast({ title: '请填写单价金额' })
    if (!isAmount(price)) return showToast({ title: '单价金额需大于0，最多保留两位小数' })
    if (!store.token) return openLogin()

    const data: PublishOrder = {
      store_id: formData.store_id, category_id: selectedCategory.value.category_id, hour: Number(hour), price: Number(price),
      sex: sexes[formData.gender], remark: formData.otherRequirements.trim(),
    }
    const order = JSON.stringify(data)
    if (published.order !== order) {
      const reply = await sendRequest({ url: '/api/ordercreate/publish', data, async: false })
      if (reply.code !== 0) return showToast({ title: reply.message })
      published = { order, out_trade_no: reply.data }
    }
    setStorage('paySource', '')
    await pay(published.out_trade_no)
  })

  return reactive({ games, selectedCategory, formData, busy, choose, selectedGame, submitForm })
}
