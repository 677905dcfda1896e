import { onBeforeUnmount, ref, watch } from 'vue'
import { onNetworkStatusChange } from '@/shell/phone/system'

/** Whether a picture hasn't come, as its `error` tells. Another address is another chance, and so is the network's return. */
export function useMissingPicture(address: () => string | undefined) {
  const missing = ref(false)
  const tryAgain = () => void (missing.value = false)
  watch(address, tryAgain)

  // Few of many pictures are missing.
  let stop: (() => void) | undefined
  watch(missing, now => {
    stop?.()
    stop = now ? onNetworkStatusChange(({ isConnected }) => isConnected && tryAgain()) : undefined
  })
  onBeforeUnmount(() => stop?.())
  return missing
}
