import { onBeforeUnmount, watch } from 'vue'
import { onNetworkStatusChange } from '@/shell/phone/system'
import { store } from '@/store/state'

/** Calls `run` when the phone's network is back, or a shop that was out of reach at the start, to load what has failed meanwhile. */
export function useReconnection(run: () => void): void {
  onBeforeUnmount(onNetworkStatusChange(({ isConnected }) => isConnected && run()))
  watch(() => store.initStatus, isThere => isThere && run())
}
