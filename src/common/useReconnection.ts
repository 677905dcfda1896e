import { onBeforeUnmount } from 'vue'
import { onNetworkStatusChange } from '@/shell/phone/system'

/** Calls `run` when the phone's network is back, to load what has failed meanwhile. */
export function useReconnection(run: () => void): void {
  onBeforeUnmount(onNetworkStatusChange(({ isConnected }) => isConnected && run()))
}
