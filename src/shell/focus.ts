/**
 * Gives the focus a new place when the focused element disappears, so that screen readers and keys go on from there;
 * it neither scrolls the page nor brings up a phone's keyboard.
 */

/** For each element that has had the focus, its ancestors from the inside out. */
const surroundings = new WeakMap<Element, Element[]>()
/** For each panel, the element that had the focus before the panel opened. */
const openers = new WeakMap<Element, Element | null>()

/** Focuses an element, also one that can't have the focus by itself. */
export function focusOn(place: HTMLElement): void {
  if (place.tabIndex < 0 && !place.hasAttribute('tabindex')) {
    place.tabIndex = -1
    place.addEventListener('blur', () => place.removeAttribute('tabindex'), { once: true })
  }
  place.focus({ preventScroll: true })
}

/** Focuses a panel, unless a field in it has the focus already. */
export function focusPanel(panel: HTMLElement): void {
  if (panel.contains(document.activeElement)) return
  openers.set(panel, document.activeElement)
  panel.focus({ preventScroll: true })
}

export const openerOf = (panel: Element) => openers.get(panel)

/** Gives the focus back to an element, or to what is left around its place. False when nothing is left, or when a keyboard would open for it. */
export function focusAgain(element: Element | null | undefined): boolean {
  const place = standing(element)
  const isTyping = place?.matches('input, textarea') && matchMedia('(pointer: coarse)').matches
  if (isTyping || !(place instanceof HTMLElement) || place === document.body) return false
  focusOn(place)
  return document.activeElement === place
}

/** The element, or its nearest ancestor if it has gone or is disabled. If its panel has gone too, the element that had opened the panel. */
function standing(element: Element | null | undefined): Element | null | undefined {
  if (!element || (element.isConnected && !element.matches(':disabled'))) return element
  const around = surroundings.get(element)?.find(place => place.isConnected || openers.has(place))
  return around?.isConnected === false ? standing(openers.get(around)) : around
}

/**
 * When the focused element disappears, such as a button after its tap, the focus goes to what is left around it.
 * A button that was only disabled while it was busy gets it back, and so does one that has moved with its row of a list.
 */
export function keepFocus(root: Element): void {
  let last: Element | undefined
  document.addEventListener('focusin', ({ target }) => {
    last = target as Element
    const places: Element[] = []
    for (let place = last.parentElement; place && place !== root; place = place.parentElement) places.push(place)
    surroundings.set(last, places)
  })
  // A member who taps on empty ground has left the element.
  document.addEventListener('click', () => isFocusLost() && (last = undefined), true)
  new MutationObserver(changes => {
    if (!last || !isFocusLost()) return
    const element = last
    const isBack = !element.matches(':disabled') && changes.some(({ type, target, removedNodes }) =>
      type === 'attributes' ? target === element : [...removedNodes].some(node => node.contains(element)))
    if (!element.isConnected) last = undefined
    else if (!isBack) return
    focusAgain(element)
  }).observe(root, { childList: true, subtree: true, attributeFilter: ['disabled'] })
}

export const isFocusLost = () => !document.activeElement || document.activeElement === document.body

/**
 * Marks the document with `data-touched` while the member uses a finger rather than keys. The style sheet then draws no focus ring: browsers
 * draw one around a button that gets the focus after typing.
 */
export function watchTouches(): void {
  const mark = (touched: boolean) => document.documentElement.toggleAttribute('data-touched', touched)
  document.addEventListener('pointerdown', ({ pointerType }) => mark(pointerType === 'touch'))
  document.addEventListener('keydown', ({ key }) => key === 'Tab' && mark(false))
}
