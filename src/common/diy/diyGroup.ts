/** What the parts of one page tell each other: which widgets show, and the bars that stay at its top. */
import { computed, onBeforeUnmount, onMounted, reactive, ref, type Ref } from 'vue'
import { onSizeChange, rectOf } from '@/shell/measure'
import { currentPage, type Page } from '@/shell/page'

type HeadName = 'qxNavbar' | 'diyIndexPage' | 'diySearch' | 'diyManyGoodsList'

interface Head {
  /** Height in px. */
  originalVal: number
  /** Its place in the layout. */
  moduleIndex?: number
}

interface DiyGroup {
  /** Only widgets of these kinds show; all when it is empty. */
  diyGroupShowModule: readonly string[]
  diyGroupPositionObj: Partial<Record<HeadName, Head>>
}

const groups = new WeakMap<Page, DiyGroup>()

export function useDiyGroup(): DiyGroup {
  const page = currentPage()
  const known = page && groups.get(page)
  if (known) return known
  const group = reactive<DiyGroup>({ diyGroupShowModule: [], diyGroupPositionObj: {} })
  if (page) groups.set(page, group)
  return group
}

/**
 * Registers a bar that stays at the page's top. `top` is how far below it the bar stands, right under those before it,
 * and `height` the room it takes; both in px.
 */
export function useStickyHead(name: HeadName, element: Readonly<Ref<HTMLElement | null>>, moduleIndex?: number) {
  const heads = useDiyGroup().diyGroupPositionObj
  const height = ref(0)

  function register(measured: number) {
    height.value = measured
    heads[name] = { originalVal: measured, moduleIndex }
  }
  let stop: (() => void) | undefined
  onMounted(() => {
    register(rectOf(element.value)?.height ?? 0)
    // A page that is covered has no heights yet.
    if (element.value) stop = onSizeChange(element.value, size => register(size.height))
  })
  onBeforeUnmount(() => {
    stop?.()
    delete heads[name]
  })

  const top = computed(() => (Object.keys(heads) as HeadName[])
    .filter(other => other !== name && standsAbove(other, name, heads))
    .reduce((sum, other) => sum + heads[other]!.originalVal, 0))
  return { height, top }
}

function standsAbove(other: HeadName, name: HeadName, { diySearch, diyIndexPage }: DiyGroup['diyGroupPositionObj']): boolean {
  if (other === 'qxNavbar' || name === 'diyManyGoodsList') return true
  if (name === 'qxNavbar' || other === 'diyManyGoodsList') return false
  const searchBelowTabs = (diySearch?.moduleIndex ?? 0) > (diyIndexPage?.moduleIndex ?? 0)
  return (other === 'diyIndexPage') === searchBelowTabs
}
