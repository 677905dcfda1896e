/** The store for a member who has chosen none and whose place isn't known. If the shop wants it, the member is asked to confirm it. */
import { shallowReactive } from 'vue'
import { changeStore } from './changeStore'
import { showAddress } from './storeText'
import { redirectTo } from '@/common/page/navigation'
import { getLocation, locationStorage } from '@/common/phone/location'
import { onHide } from '@/shell/page'
import { store } from '@/store/state'
import type { StoreInfo } from '@/types/store'

export function useStoreChoice() {
  const choice = shallowReactive({
    currentPosition: '',
    nearestStore: null as StoreInfo | null,
    /** The member is being asked. */
    asking: false,
    renewLocation,
    reposition: () => getLocation({ success: () => (choice.currentPosition = '') }),
    closeChooseStorePopup,
    chooseOtherStore,
  })

  /** Asks the phone for its position again when the known one has expired. */
  function renewLocation() {
    const position = locationStorage()
    if (Number(store.mapConfig.wap_is_open) === 1 && position && position.is_expired) getLocation({ fail: enterDefaultStore })
  }

  function enterDefaultStore() {
    const usual = store.defaultStoreInfo
    if (!usual || store.globalStoreInfo) return
    choice.nearestStore = { ...usual, show_address: showAddress(usual) }
    choice.currentPosition = '未获取到定位'
    choice.asking = Number(store.globalStoreConfig?.confirm_popup_control) === 1
    changeStore(choice.nearestStore)
  }

  function closeChooseStorePopup() {
    choice.asking = false
  }

  function chooseOtherStore() {
    redirectTo('/pages_tool/store/list')
    closeChooseStorePopup()
  }

  onHide(closeChooseStorePopup)
  return choice
}

export type StoreChoice = ReturnType<typeof useStoreChoice>
