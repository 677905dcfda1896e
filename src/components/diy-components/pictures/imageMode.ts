/** Styles for a picture whose box has other proportions. */
import type { CSSProperties } from 'vue'

const fits: Readonly<Record<string, CSSProperties['objectFit']>> = {
  scaleToFill: 'fill', aspectFit: 'contain', aspectFill: 'cover', widthFix: 'cover', heightFix: 'cover',
}

const places = ['top', 'bottom', 'center', 'left', 'right', 'top left', 'top right', 'bottom left', 'bottom right']

/** Pictures are stretched unless the layout says otherwise; one that is only placed keeps its own size. */
export const pictureFit = (mode = ''): CSSProperties =>
  places.includes(mode) ? { objectFit: 'none', objectPosition: mode } : { objectFit: fits[mode] ?? 'fill' }
