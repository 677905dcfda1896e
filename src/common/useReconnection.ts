import { onBeforeUnmount, watch } from 'vue'
import { onNetworkStatusChange } from '@/shell/phone/system'
import { store } from '@/store/state'

/** Loads again what has failed: calls `run` when the phone's network is back, or when the shop can be reached for the first time. */
export function useReconnection(run: () => void): void {
  onBeforeUnmount(onNetworkStatusChange(({ isConnected }) => isConnected && run()))
  watch(() => store.initStatus, isThere => isThere && run())
}
