/**
 * Where the focus goes when its place has gone. Readers tell of what has it, and keys go on from there;
 * it neither scrolls the page nor brings up a phone's keyboard.
 */

/** By element that has had it, what the element stood in, from the inside out. */
const surroundings = new WeakMap<Element, Element[]>()
/** By panel, what had it before. */
const openers = new WeakMap<Element, Element | null>()

/** Gives it to whatever may hold no focus otherwise. */
export function focusOn(place: HTMLElement): void {
  if (place.tabIndex < 0 && !place.hasAttribute('tabindex')) {
    place.tabIndex = -1
    place.addEventListener('blur', () => place.removeAttribute('tabindex'), { once: true })
  }
  place.focus({ preventScroll: true })
}

/** A field of the panel may have it already. */
export function focusPanel(panel: HTMLElement): void {
  if (panel.contains(document.activeElement)) return
  openers.set(panel, document.activeElement)
  panel.focus({ preventScroll: true })
}

export const openerOf = (panel: Element) => openers.get(panel)

/** Gives it back to what had it, or to what is left of the place where that stood; false when nothing is, or it is a field to type into. */
export function focusAgain(element: Element | null | undefined): boolean {
  const place = standing(element)
  const isTyping = place?.matches('input, textarea') && matchMedia('(pointer: coarse)').matches
  if (isTyping || !(place instanceof HTMLElement) || place === document.body) return false
  focusOn(place)
  return document.activeElement === place
}

/** What opened a panel stands for all that stood in the panel. */
function standing(element: Element | null | undefined): Element | null | undefined {
  if (!element || element.isConnected) return element
  const around = surroundings.get(element)?.find(place => place.isConnected || openers.has(place))
  return around?.isConnected === false ? standing(openers.get(around)) : around
}

/** Whoever has pressed a button that then goes away, goes on beside it. */
export function keepFocus(root: Element): void {
  let last: Element | undefined
  document.addEventListener('focusin', ({ target }) => {
    last = target as Element
    const places: Element[] = []
    for (let place = last.parentElement; place && place !== root; place = place.parentElement) places.push(place)
    surroundings.set(last, places)
  })
  new MutationObserver(() => {
    if (!last || last.isConnected) return
    const gone = last
    last = undefined
    if (isFocusLost()) focusAgain(gone)
  }).observe(root, { childList: true, subtree: true })
}

export const isFocusLost = () => !document.activeElement || document.activeElement === document.body
