import { nextTick, ref, watch } from 'vue'
import { settled, type Bounds } from '@/common/goods/quantity'
import { showToast } from '@/common/toast'

/** The quantity that a member chooses with a stepper. If a quantity isn't possible, the member is told why. */
export function useQuantity(bounds: () => Bounds, start: number) {
  /** A text while the member is typing, otherwise a number. */
  const number = ref<number | string>(start)
  const settle = () => number.value = settled(number.value, bounds())
  const isTooMuch = () => Number(number.value) > bounds().most

  // The bounds change with the SKU and with the stock. A number that is too low may still grow while the member types.
  watch(bounds, () => {
    if (typeof number.value === 'number' || isTooMuch()) settle()
  }, { immediate: true })

  async function enter(typed: number | string, takeBack: () => void) {
    number.value = typed
    if (!isTooMuch()) return
    tellLimit('plus')
    settle()
    await nextTick()
    takeBack()
  }

  function tellLimit(type: 'minus' | 'plus') {
    const title = bounds()[type === 'plus' ? 'tooMany' : 'tooFew']
    if (title) showToast({ title })
  }

  return { number, settle, enter, tellLimit }
}
