/** A member's progress in percent, as it climbs to its present value. If the member leaves during the climb, it ends at once. */
import { reactive, ref, watch } from 'vue'
import { onEachFrame, ticks } from '@/shell/phone/clock'
import { useInSight } from '@/shell/page'
import { prefersStillness } from '@/shell/phone/system'

const CLIMB = 800
const SPARKLE = 1200

export function useProgress() {
  const inSight = useInSight()
  const value = ref(0)
  const moving = ref(false)
  /** True for a moment after the progress has risen. */
  const sparkling = ref(false)

  let goal = 0
  let stop = () => {}
  let timer: ReturnType<typeof setTimeout> | undefined

  function arrive(): void {
    stop()
    value.value = goal
    moving.value = false
  }

  function moveTo(to: number): void {
    stop()
    goal = to
    const from = value.value
    if (to === from || !inSight.value || prefersStillness()) return arrive()
    moving.value = true
    // The climb begins with its first frame, since new parts of the page may take a while to be drawn.
    let begun: number | undefined
    stop = onEachFrame(() => {
      const left = 1 - (ticks() - (begun ??= ticks())) / CLIMB
      if (left > 0) return void (value.value = Math.round((to - (to - from) * left ** 3) * 10) / 10)
      arrive()
      if (to > from) sparkle()
    })
  }

  function sparkle(): void {
    clearTimeout(timer)
    sparkling.value = true
    timer = setTimeout(() => (sparkling.value = false), SPARKLE)
  }

  watch(inSight, seen => {
    if (seen) return
    arrive()
    clearTimeout(timer)
    sparkling.value = false
  }, { flush: 'sync' })

  return reactive({ value, moving, sparkling, moveTo })
}
