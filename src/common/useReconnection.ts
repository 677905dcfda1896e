import { onBeforeUnmount } from 'vue'
import { onNetworkStatusChange } from '@/shell/phone/system'

/** The phone has found its network again: what didn't come can be had now. */
export function useReconnection(run: () => void): void {
  onBeforeUnmount(onNetworkStatusChange(({ isConnected }) => isConnected && run()))
}
