/** Pulling a page down past its top refreshes it. */
import { computed, onMounted, reactive, type Ref } from 'vue'
import type { Page } from './page'

const READY = 56
const LONGEST = 96

export interface PullDown {
  distance: number
  ready: boolean
  refreshing: boolean
  style: Record<string, string> | undefined
}

export function usePullDown(page: Page, scroller: Readonly<Ref<HTMLElement | null>>): PullDown {
  let startY: number | undefined
  const pull = reactive({ distance: 0, held: false })

  function start(event: TouchEvent) {
    startY = !page.refreshing && scroller.value!.scrollTop <= 0 ? event.touches[0]!.clientY : undefined
  }
  function move(event: TouchEvent) {
    if (startY === undefined) return
    const pulled = event.touches[0]!.clientY - startY
    if (pulled <= 0 && !pull.held) return void (startY = undefined)
    if (event.cancelable) event.preventDefault()
    pull.held = true
    pull.distance = Math.min(LONGEST, Math.max(0, pulled) / 2)
  }
  function end() {
    if (!pull.held) return
    const refresh = pull.distance >= READY
    pull.held = false
    pull.distance = 0
    startY = undefined
    if (!refresh) return
    page.refreshing = true
    page.listeners.pullDownRefresh.forEach(run => run())
    if (!page.listeners.pullDownRefresh.size) setTimeout(() => (page.refreshing = false), 300)
  }

  onMounted(() => {
    if (!page.style.enablePullDownRefresh) return
    const element = scroller.value!
    element.addEventListener('touchstart', start, { passive: true })
    element.addEventListener('touchmove', move, { passive: false })
    element.addEventListener('touchend', end)
    element.addEventListener('touchcancel', end)
  })

  const distance = computed(() => pull.held ? pull.distance : page.refreshing ? READY : 0)
  return reactive({
    distance,
    ready: computed(() => distance.value >= READY),
    refreshing: computed(() => page.refreshing),
    // A transform would carry off what is fixed on the page.
    style: computed(() => page.style.enablePullDownRefresh
      ? { marginTop: `${distance.value}px`, transition: pull.held ? '' : 'margin .2s' }
      : undefined),
  })
}
