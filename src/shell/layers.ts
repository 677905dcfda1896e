/** What lies open over pages: panels, questions, celebrations. A step back goes to the topmost of them first, and so does the Escape key. */
import { computed, nextTick, onScopeDispose, shallowReactive, shallowRef, watch, type ComputedRef, type Ref } from 'vue'
import { currentPage, type Page } from './page'

interface Layer {
  /** The page that it covers; without one it covers them all. */
  page?: Page
  /** What lies below can't be reached meanwhile. */
  modal: boolean
  back: () => void
}

const layers = shallowReactive<Layer[]>([])

/** The layers over a page, from the lowest up. */
export const layersOver = (page: Page | undefined) => [
  ...layers.filter(layer => layer.page && layer.page === page),
  ...layers.filter(layer => !layer.page),
]

/** Whether something over the page wants to be dealt with first. */
export const isCovered = (page: Page) => layersOver(page).some(({ modal }) => modal)

/** Lets a step back be heard by what lies topmost over the page; false when there is nothing. */
export function stepBackOver(page: Page | undefined): boolean {
  const top = layersOver(page).at(-1)
  top?.back()
  return top !== undefined
}

/**
 * Makes a panel a layer for as long as it is drawn. `back` is what a step back does to it; when it does nothing, the page is held.
 * A modal panel takes the focus and gives it back, and so does any other that is there to be used. Its heading names it, unless it has a label.
 */
export function useLayer(panel: Readonly<Ref<HTMLElement | null>>, back: () => void, modal = () => true, takesFocus = modal): {
  /** Where panels of this page are drawn. */
  place: string
  /** Another panel lies above. */
  covered: ComputedRef<boolean>
} {
  const page = currentPage()
  const layer = shallowRef<Layer>()
  let giveFocusBack: (() => void) | undefined

  function open(element: HTMLElement) {
    nameByHeading(element)
    layer.value = { page, modal: modal(), back }
    giveFocusBack = takesFocus() ? takeFocus(element) : undefined
    layers.push(layer.value)
  }
  function close() {
    if (!layer.value) return
    layers.splice(layers.indexOf(layer.value), 1)
    layer.value = undefined
    giveFocusBack?.()
  }
  watch(panel, element => {
    close()
    if (element) open(element)
  })
  onScopeDispose(close)

  return {
    place: `#layer-${page?.id}`,
    covered: computed(() => {
      const over = layersOver(page)
      return layer.value !== undefined && over.slice(over.indexOf(layer.value) + 1).some(({ modal }) => modal)
    }),
  }
}

let headings = 0
function nameByHeading(panel: HTMLElement): void {
  const heading = panel.querySelector('h1, h2, h3, header')
  if (!heading || panel.ariaLabel) return
  heading.id ||= `heading-${++headings}`
  panel.setAttribute('aria-labelledby', heading.id)
}

/** By panel, what had the focus before. */
const openers = new WeakMap<Element, Element | null>()

/** What opened a panel may have stood in another one that has closed since. */
function openerOf(panel: Element): Element | null | undefined {
  const opener = openers.get(panel)
  if (!opener || opener.isConnected) return opener
  const other = opener.closest('[role="dialog"]')
  return other && openerOf(other)
}

function takeFocus(panel: HTMLElement): () => void {
  // A field of the panel may have it already.
  if (!panel.contains(document.activeElement)) {
    openers.set(panel, document.activeElement)
    panel.focus({ preventScroll: true })
  }
  return async () => {
    // What was below can be reached again only when it has been drawn anew.
    await nextTick()
    const before = openerOf(panel)
    const { activeElement } = document
    const lost = !activeElement || activeElement === document.body || panel.contains(activeElement)
    // A phone would bring up its keyboard.
    const isTyping = before?.matches('input, textarea') && matchMedia('(pointer: coarse)').matches
    if (lost && !isTyping && before instanceof HTMLElement) before.focus({ preventScroll: true })
  }
}
