/** What long lists and their tabs need to know of the screen. The first page has none, so this comes with later ones. */
import { scriptable } from '../scriptable'
import { rectOf } from './measure'

/** Whether what is in sight stays in its place by itself when a list changes above, as in all but Apple's browsers. */
export const keepsPlace = () => CSS.supports('overflow-anchor', 'auto')

/** Remembers which of these items are in view, and returns what scrolls back to them. */
export function holdPlace(scroller: Element, items: Iterable<Element>): () => void {
  const view = scroller.getBoundingClientRect()
  const places = scroller.scrollTop > 0 ? [...items].map(item => ({ item, before: item.getBoundingClientRect() })) : []
  const held = places.filter(({ before }) => before.bottom > view.top && before.top < view.bottom)
  return () => {
    const moves = held.flatMap(({ item, before }) => {
      const now = rectOf(item)
      return now ? [now.top - before.top] : []
    })
    // One of them may have gone to another place in the list, where nobody follows it.
    const [move] = moves.sort((one, other) => Math.abs(one) - Math.abs(other))
    // Even where it changes nothing, this would end the movement of a list that an iPhone scrolls.
    if (move) scroller.scrollTop += move
  }
}

/** Moves a strip sideways, and nothing else, until an item of it stands in its middle, or as near as it can. */
export function centreInStrip(strip: Element, item: Element, behavior?: ScrollBehavior): void {
  const [whole, part] = [strip.getBoundingClientRect(), item.getBoundingClientRect()]
  strip.scrollBy?.({ left: part.left + part.width / 2 - whole.left - whole.width / 2, behavior })
}

/** Tells each time an element comes into sight, at once when it is; gives what ends it. */
export const onSight = scriptable('onSight', (element: Element, listener: () => void): () => void => {
  const observer = new IntersectionObserver(entries => {
    if (entries.at(-1)!.isIntersecting) listener()
  })
  observer.observe(element)
  return () => observer.disconnect()
})

/**
 * Tells whether a sticky bar is stuck `top` px below its page's top. `mark` is the element right before the bar. Tells it now and whenever
 * that changes. Gives what ends it.
 */
export const onHold = scriptable('onHold', (mark: Element, top: number, listener: (held: boolean) => void): () => void => {
  const observer = new IntersectionObserver(entries => {
    const { boundingClientRect, rootBounds } = entries.at(-1)!
    listener(rootBounds !== null && boundingClientRect.top < rootBounds.top)
  }, { root: mark.closest('[data-page]'), rootMargin: `-${top - 1}px 0px 0px`, threshold: 1 })
  observer.observe(mark)
  return () => observer.disconnect()
})
