import { nextTick, ref } from 'vue'
import { settled, type Bounds } from '@/common/goods/quantity'
import { showToast } from '@/common/toast'

/** The number that a member chooses with a stepper; it speaks up when he can't have it. */
export function useQuantity(bounds: () => Bounds) {
  /** The text while he types. */
  const number = ref<number | string>(1)

  function settle(wanted = number.value): number {
    return number.value = settled(wanted, bounds())
  }

  /** Too many turn into the most at once; too few may still become more. */
  async function enter(typed: number | string, takeBack: () => void) {
    number.value = typed
    if (Number(typed) <= bounds().most) return
    tellLimit('plus')
    settle()
    await nextTick()
    takeBack()
  }

  function tellLimit(type: 'minus' | 'plus') {
    const { tooFew, tooMany } = bounds()
    const title = type === 'plus' ? tooMany : tooFew
    if (title) showToast({ title })
  }

  return { number, settle, enter, tellLimit }
}
