/** Facts that the parts of a page share: which widgets show, and what stays on the screen while the page scrolls. */
import { computed, effectScope, reactive, watch, watchEffect, type Ref } from 'vue'
import { onSizeChange, reachOf, rectOf } from '@/shell/screen/measure'
import { currentPage, type Page } from '@/shell/page'

interface Measured {
  /** In px. */
  originalVal: number
}

/** A bar at the page's top. */
interface Head extends Measured {
  readonly name: 'qxNavbar' | 'diyIndexPage' | 'diySearch' | 'diyManyGoodsList'
  /** Its place in the layout. */
  readonly moduleIndex?: number
}

interface DiyGroup {
  /** Only widgets of these kinds show; all when it is empty. */
  diyGroupShowModule: readonly string[]
  diyGroupPositionObj: Set<Head>
  /** The parts that float in the lower corners, by how far they reach up. */
  floats: Set<Measured>
  /** Some widgets can't be drawn yet. */
  unfinished: boolean
  /** How often a failed widget has loaded after the member tried it again. */
  recoveries: number
}

const groups = new WeakMap<Page, DiyGroup>()

export function useDiyGroup(): DiyGroup {
  const page = currentPage()
  const known = page && groups.get(page)
  if (known) return known
  const group = reactive<DiyGroup>({ diyGroupShowModule: [], diyGroupPositionObj: new Set(), floats: new Set(), unfinished: false, recoveries: 0 })
  if (!page) return group
  groups.set(page, group)
  // A scope of its own keeps this alive until the page ends, and not just the component that happens to ask first.
  effectScope(true).run(() => watchEffect(() => (page.head = reachOfHeads(group))))
  return group
}

/** Goods lists have a bar that comes to the top only when the page is scrolled to them. */
function reachOfHeads({ diyGroupPositionObj: heads }: DiyGroup): string | undefined {
  const reach = [...heads].reduce((sum, { name, originalVal }) => name === 'diyManyGoodsList' ? sum : sum + originalVal, 0)
  return reach ? `${reach}px` : undefined
}

type Size = Record<'width' | 'height', number>
type Drawn = Readonly<Ref<HTMLElement | null>>

/**
 * Registers a bar that stays at the page's top. `top` is its distance from there, right under the bars before it,
 * and `height` the room it takes; both in px.
 */
export function useStickyHead(name: Head['name'], element: Drawn, moduleIndex?: number) {
  const heads = useDiyGroup().diyGroupPositionObj
  const head = reactive<Head>({ name, moduleIndex, originalVal: 0 })
  register(heads, head, element, ({ height }) => height)
  return {
    height: computed(() => head.originalVal),
    top: computed(() => [...heads].filter(other => standsAbove(other, head)).reduce((sum, other) => sum + other.originalVal, 0)),
  }
}

function standsAbove(other: Head, head: Head): boolean {
  if (other.name === head.name) return false
  if (other.name === 'qxNavbar' || head.name === 'diyManyGoodsList') return true
  if (head.name === 'qxNavbar' || other.name === 'diyManyGoodsList') return false
  const [search, tabs] = other.name === 'diySearch' ? [other, head] : [head, other]
  return (other === tabs) === ((search.moduleIndex ?? 0) > (tabs.moduleIndex ?? 0))
}

/** Registers a part that floats in a lower corner, so that the page can be scrolled clear of it. */
export function useFloat(element: Drawn): void {
  register(useDiyGroup().floats, reactive({ originalVal: 0 }), element, (_, drawn) => reachOf(drawn))
}

/** Keeps the measure of an element for as long as that is drawn. */
function register<Mark extends Measured>(marks: Set<Mark>, mark: Mark, element: Drawn, measure: (size: Size, drawn: HTMLElement) => number): void {
  watch(element, (drawn, _, onCleanup) => {
    if (!drawn) return
    const renew = (size: Size) => void (mark.originalVal = measure(size, drawn))
    // A page that is covered has no measures yet.
    const size = rectOf(drawn)
    if (size) renew(size)
    marks.add(mark)
    const stop = onSizeChange(drawn, renew)
    onCleanup(() => {
      stop()
      marks.delete(mark)
    })
  }, { immediate: true, flush: 'post' })
}
