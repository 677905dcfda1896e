/** Measures and moves long lists and their tabs. The first page has none, so this file loads with later ones. */
import { scriptable } from '../scriptable'
import { rectOf } from './measure'

/** Whether the browser keeps the visible part of a list in place when the list changes above it. All but Apple's browsers do. */
export const keepsPlace = () => CSS.supports('overflow-anchor', 'auto')

/** Remembers which of these items are in view, and returns a function that scrolls back to them. */
export function holdPlace(scroller: Element, items: Iterable<Element>): () => void {
  const view = scroller.getBoundingClientRect()
  const places = scroller.scrollTop > 0 ? [...items].map(item => ({ item, before: item.getBoundingClientRect() })) : []
  const held = places.filter(({ before }) => before.bottom > view.top && before.top < view.bottom)
  return () => {
    const moves = held.flatMap(({ item, before }) => {
      const now = rectOf(item)
      return now ? [now.top - before.top] : []
    })
    // One of the items may have gone to another place in the list. The view doesn't follow it.
    const [move] = moves.sort((one, other) => Math.abs(one) - Math.abs(other))
    // On an iPhone this stops a list that is still scrolling, even if it changes nothing.
    if (move) scroller.scrollTop += move
  }
}

/** Moves a strip sideways, and nothing else, until an item of it stands in its middle, or as near as it can. */
export function centreInStrip(strip: Element, item: Element, behavior?: ScrollBehavior): void {
  const [whole, part] = [strip.getBoundingClientRect(), item.getBoundingClientRect()]
  strip.scrollBy?.({ left: part.left + part.width / 2 - whole.left - whole.width / 2, behavior })
}

/** Calls `listener` each time an element comes into sight, at once if it is there already. Returns a function that ends this. */
export const onSight = scriptable('onSight', (element: Element, listener: () => void): () => void => {
  const observer = new IntersectionObserver(entries => {
    if (entries.at(-1)!.isIntersecting) listener()
  })
  observer.observe(element)
  return () => observer.disconnect()
})

/**
 * Tells whether a sticky bar is stuck `top` px below its page's top, now and whenever that changes. `mark` is the element right before
 * the bar. Returns a function that ends this.
 */
export const onStuck = scriptable('onStuck', (mark: Element, top: number, listener: (stuck: boolean) => void): () => void => {
  const observer = new IntersectionObserver(entries => {
    const { boundingClientRect, rootBounds } = entries.at(-1)!
    listener(rootBounds !== null && boundingClientRect.top < rootBounds.top)
  }, { root: mark.closest('[data-page]'), rootMargin: `-${top - 1}px 0px 0px`, threshold: 1 })
  observer.observe(mark)
  return () => observer.disconnect()
})
