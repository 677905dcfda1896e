/** The kit's wheels by keyboard: each is one stop, and the arrow keys turn it. To be bound to a picker. */
const focus = (option: Element | null | undefined) => (option as HTMLElement | null | undefined)?.focus({ preventScroll: true })

export const wheelKeys = {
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
