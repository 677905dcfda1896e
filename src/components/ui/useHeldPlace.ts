import { watch, type Ref } from 'vue'
import { holdPlace } from '@/shell/screen/lists'

type Drawn = Readonly<Ref<Element | null>>

/** Who reads further down a list keeps his place when `items` come or go above it. Their elements are the children of `list`. */
export function useHeldPlace(items: () => unknown, scroller: Drawn, list: Drawn): void {
  let restore = () => {}
  watch(items, () => (restore = scroller.value && list.value ? holdPlace(scroller.value, list.value.children) : () => {}))
  watch(items, () => restore(), { flush: 'post' })
}
