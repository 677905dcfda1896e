/** The kit's wheels by keyboard and reader: each is one stop, and the arrow keys turn it. To be bound to a picker. */
import type { VNode } from 'vue'

const focus = (option: Element | null | undefined) => (option as HTMLElement | null | undefined)?.focus({ preventScroll: true })

/** The kit makes each wheel a list of buttons. */
function tellWheels({ el }: VNode): void {
  const picker = el as Element
  for (const wheel of picker.querySelectorAll('ul')) {
    wheel.role = 'listbox'
    wheel.ariaLabel = picker.querySelector('.van-picker__title')!.textContent
    for (const option of wheel.children) {
      option.role = 'option'
      option.ariaSelected = String(option.matches('.van-picker-column__item--selected'))
    }
  }
}

export const wheelKeys = {
  onVnodeMounted: tellWheels,
  onVnodeUpdated: tellWheels,

  onFocusin({ target, relatedTarget }: FocusEvent) {
    const wheel = (target as Element).closest('.van-picker-column')
    if (wheel && !wheel.contains(relatedTarget as Element)) focus(wheel.querySelector('.van-picker-column__item--selected'))
  },

  onKeydown(event: KeyboardEvent) {
    const option = (event.target as Element).closest('.van-picker-column__item')
    if (!option) return
    // From the first or last option the browser goes on to the next wheel.
    if (event.key === 'Tab') return focus(event.shiftKey ? option.parentElement!.firstElementChild : option.parentElement!.lastElementChild)
    const next = { ArrowUp: option.previousElementSibling, ArrowDown: option.nextElementSibling }[event.key] as HTMLElement | null | undefined
    if (next === undefined) return
    event.preventDefault()
    next?.click()
    focus(next)
  },
}
