/** A line of text that runs through its strip if it doesn't fit, and begins again without a jump. */
import { computed, ref, watch, type Ref } from 'vue'
import { onSizeChange } from '@/shell/screen/measure'

/** The space between the end of the line and its next beginning, in px. */
const SPACE = 30

/** The way that a line runs, in px, and the time for it, in ms. Undefined if the line fits and stands still. */
export function running(stripWidth: number, lineWidth: number): { width: number, duration: number } | undefined {
  const width = lineWidth + SPACE
  return lineWidth > 0 && stripWidth <= width ? { width, duration: Math.ceil(10 * width) } : undefined
}

type Drawn = Readonly<Ref<Element | null | undefined>>

/** Measures anew whenever the strip or the line changes its width. */
export function useMarquee(strip: Drawn, line: Drawn) {
  const stripWidth = useWidth(strip)
  const lineWidth = useWidth(line)
  return computed(() => stripWidth.value ? running(stripWidth.value, lineWidth.value) : undefined)
}

function useWidth(element: Drawn): Ref<number> {
  const width = ref(0)
  watch(element, (drawn, _, onCleanup) => {
    if (drawn) onCleanup(onSizeChange(drawn, size => (width.value = size.width)))
  }, { flush: 'post', immediate: true })
  return width
}
