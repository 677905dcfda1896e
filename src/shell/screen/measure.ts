/** Drawn elements: where they are, and small movements of them. */
import { scrollBehavior } from '../phone/system'
import { scriptable } from '../scriptable'

export function rectOf(element: Element | null | undefined): DOMRect | undefined {
  const rect = element?.getBoundingClientRect()
  return rect && (rect.width || rect.height) ? rect : undefined
}

/** Settles when the next frame begins. What changes right then is laid out with that frame. */
export const nextFrame = () => new Promise(requestAnimationFrame)

/** Settles once the latest changes are on the screen. */
export const afterDrawing = scriptable('afterDrawing', () => new Promise<void>(resolve => requestAnimationFrame(() => setTimeout(resolve))))

/** How far an element that floats on a page reaches up from the page's foot, in px. */
export const reachOf = (element: Element): number =>
  element.closest('[data-page]')!.getBoundingClientRect().bottom - element.getBoundingClientRect().top

/** Scrolls the areas around an element until all of it is seen. */
export const keepInView = scriptable('keepInView', (element: Element | null | undefined): void =>
  element?.scrollIntoView({ block: 'nearest', inline: 'center', behavior: scrollBehavior() }))

/** Scales an element and leaves it there. */
export function scaleElement(element: Element | null | undefined, scale: number, duration: number): void {
  element?.animate?.({ transform: `scale(${scale})` }, { duration, easing: 'ease', fill: 'forwards' })
}

/** Tells an element's size as soon as it has one, and each time it changes. Returns a function that ends this. */
export const onSizeChange = scriptable('onSizeChange', (element: Element, listener: (size: { width: number, height: number }) => void): () => void => {
  let frame = 0
  const tell = () => {
    const rect = rectOf(element)
    if (rect) listener({ width: rect.width, height: rect.height })
  }
  // A listener that changes the layout must not do so while the browser still measures it.
  const observer = new ResizeObserver(() => {
    cancelAnimationFrame(frame)
    frame = requestAnimationFrame(tell)
  })
  observer.observe(element)
  return () => {
    cancelAnimationFrame(frame)
    observer.disconnect()
  }
})

/**
 * Tells whether an element is less than a screen away from the visible part of its page, or of the list around it that is marked
 * `data-scroller`. Tells it now and whenever that changes. Returns a function that ends this.
 */
export const onNearness = scriptable('onNearness', (element: Element, listener: (near: boolean) => void): () => void => {
  const observer = new IntersectionObserver(
    entries => listener(entries.at(-1)!.isIntersecting),
    { root: element.closest('[data-scroller], [data-page]'), rootMargin: '100% 0px' },
  )
  observer.observe(element)
  return () => observer.disconnect()
})

/**
 * Keeps the visible part of a page in place while an element above it changes its height. Returns a function that ends this.
 * All but Apple's browsers do so by themselves.
 */
export const holdPlaceBelow = scriptable('holdPlaceBelow', (element: Element): () => void => {
  const page = element.closest('[data-page]')
  if (!page || CSS.supports('overflow-anchor', 'auto')) return () => {}
  let height: number | undefined
  const observer = new ResizeObserver(() => {
    const rect = rectOf(element)
    if (!rect) return
    const grown = rect.height - (height ?? rect.height)
    if (grown && rect.bottom - grown <= page.getBoundingClientRect().top) page.scrollTop += grown
    height = rect.height
  })
  observer.observe(element)
  return () => observer.disconnect()
})
