import * as overlays from '@/shell/overlays'

/** A short message; no icon and 1500 ms unless given. `success` is called at once. */
export function showToast({ success, ...toast }: Partial<overlays.Toast> & { success?: () => void } = {}): void {
  overlays.showToast(toast)
  success?.()
}
