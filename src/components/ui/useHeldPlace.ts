import { watch, type Ref } from 'vue'
import { holdPlace } from '@/shell/screen/lists'

type Drawn = Readonly<Ref<Element | null>>

/** Keeps the member's place in a list when `items` are added or removed above it. Their elements are the children of `list`. */
export function useHeldPlace(items: () => unknown, scroller: Drawn, list: Drawn): void {
  let restore = () => {}
  watch(items, () => (restore = scroller.value && list.value ? holdPlace(scroller.value, list.value.children) : () => {}))
  watch(items, () => restore(), { flush: 'post' })
}
