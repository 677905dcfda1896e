/** The store that serves a member whose place isn't known, which he may have to confirm. */
import { shallowReactive } from 'vue'
import { changeStore } from '@/common/changeStore'
import { redirectTo } from '@/common/navigation'
import { getLocation, locationStorage } from '@/common/phone'
import { onHide } from '@/shell/page'
import { getStorage } from '@/shell/storage'
import { store } from '@/store'
import type { StoreInfo } from '@/types/site'

export function useStoreChoice() {
  const choice = shallowReactive({
    currentPosition: '',
    nearestStore: null as StoreInfo | null,
    /** The member is asked to confirm the store. */
    asking: false,
    openChooseStorePopup,
    closeChooseStorePopup,
    enterStore: closeChooseStorePopup,
    chooseOtherStore,
    reposition: () => getLocation({ success: () => (choice.currentPosition = '') }),
    enterDefaultStore,
    renewLocation,
  })

  function openChooseStorePopup() {
    const { globalStoreConfig, globalStoreInfo } = store
    const other = choice.nearestStore && choice.nearestStore.store_id !== globalStoreInfo?.store_id
    if (Number(globalStoreConfig?.confirm_popup_control) === 1 && (!globalStoreInfo || other)) choice.asking = true
    choice.nearestStore = getStorage<StoreInfo>('manual_store_info') || choice.nearestStore
    changeStore(choice.nearestStore)
  }

  function closeChooseStorePopup() {
    choice.asking = false
  }

  function chooseOtherStore() {
    redirectTo('/pages_tool/store/list')
    closeChooseStorePopup()
  }

  function enterDefaultStore() {
    const usual = store.defaultStoreInfo
    if (!usual) return
    choice.nearestStore ??= { ...usual, show_address: addressOf(usual) }
    choice.currentPosition ||= '未获取到定位'
    openChooseStorePopup()
  }

  /** Asks the phone again where it is when it was asked too long ago. */
  function renewLocation() {
    const position = locationStorage()
    if (Number(store.mapConfig.wap_is_open) === 1 && position && position.is_expired) getLocation({ fail: enterDefaultStore })
  }

  onHide(closeChooseStorePopup)
  return choice
}

const addressOf = ({ full_address, address, show_address }: StoreInfo) =>
  full_address ? `${full_address.replaceAll(',', ' ')} ${address ?? ''}`.trim() : show_address

export type StoreChoice = ReturnType<typeof useStoreChoice>
