import { onScopeDispose, watch } from 'vue'
import { usePage } from '@/shell/page'

/** A page that is still open this long after the jump couldn't be left, so the wait ends. */
const PATIENCE = 5000

/**
 * Jumps somewhere a little later, unless the member has left the page by then. The promise lasts until the page
 * is left, so that a busy guard around it lets no further tap through.
 */
export function useDelayedJump() {
  const page = usePage()
  let end = () => {}

  watch(() => page.shown, shown => shown || end())
  onScopeDispose(() => end())

  return (jump: () => void, milliseconds = 0) => {
    end()
    // The reply that calls for the jump may come when the member has already gone.
    if (!page.shown) return Promise.resolve()
    return new Promise<void>(resolve => {
      let timer = setTimeout(() => {
        timer = setTimeout(end, PATIENCE)
        jump()
      }, milliseconds)
      end = () => {
        clearTimeout(timer)
        resolve()
      }
    })
  }
}
