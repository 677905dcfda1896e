/** Lets keyboards and screen readers use the wheels of a picker. Each wheel is one stop, and the arrow keys turn it. Bind it to the picker. */
import type { VNode } from 'vue'

function focus(option: Element | null): void {
  if (!option) return
  // Browsers and screen readers scroll wheels to show an option. But the middle row must show the chosen ones.
  for (const wheel of option.closest('.van-picker')!.querySelectorAll('.van-picker-column')) wheel.scrollTop = 0
  ;(option as HTMLElement).focus({ preventScroll: true })
}

/** Names the wheels and their options for screen readers, since the kit draws them as plain lists of buttons. */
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

  /** Screen readers focus an option before they click it, which `onFocusin` takes for a way into the wheel. */
  onClick: ({ target }: MouseEvent) => focus((target as Element).closest('.van-picker-column__item')),

  onKeydown(event: KeyboardEvent) {
    const option = (event.target as Element).closest('.van-picker-column__item')
    if (!option) return
    // The browser moves on from the first or last option, and so reaches the next wheel.
    if (event.key === 'Tab') return focus(event.shiftKey ? option.parentElement!.firstElementChild : option.parentElement!.lastElementChild)
    const next = { ArrowUp: option.previousElementSibling, ArrowDown: option.nextElementSibling }[event.key] as HTMLElement | null | undefined
    if (next === undefined) return
    event.preventDefault()
    next?.click()
  },
}
