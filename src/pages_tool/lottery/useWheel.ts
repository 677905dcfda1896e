/** The wheel's motion, step by step. If the member leaves the page during a step, the step begins anew when they are back. */
import { reactive, ref, shallowRef, watch } from 'vue'
import { useInSight } from '@/shell/page'
import { prefersStillness } from '@/shell/phone/system'
import { turnedTo } from './wheel'

interface Step {
  lasts: number
  begin: () => void
  end: () => void
}

export function useWheel() {
  const inSight = useInSight()
  const step = shallowRef<Step>()
  watch([step, inSight], ([step, seen], _, onCleanup) => {
    if (!step || !seen) return
    step.begin()
    const timer = setTimeout(step.end, step.lasts)
    onCleanup(() => clearTimeout(timer))
  }, { flush: 'sync' })

  /** Runs a step that the member sees for `lasts` milliseconds, and promises its end. After the page has closed, the promise is never kept. */
  const show = (lasts: number, begin = () => {}) => new Promise<void>(end => (step.value = { lasts, begin, end }))

  /** The wheel's angle in degrees, clockwise. It only ever grows. */
  const angle = ref(0)
  /** Whether the wheel has just stopped. */
  const flash = ref(false)

  async function stopAt(field: number): Promise<void> {
    await show(prefersStillness() ? 600 : 3300, () => (angle.value = turnedTo(field, angle.value)))
    flash.value = true
    await show(400)
    flash.value = false
  }

  return reactive({ angle, flash, stopAt, show })
}
