/** Styles for a picture whose box has other proportions. */
import type { CSSProperties } from 'vue'

const fits: Readonly<Record<string, CSSProperties['objectFit']>> = {
  scaleToFill: 'fill', aspectFit: 'contain', aspectFill: 'cover', widthFix: 'cover', heightFix: 'cover',
}

const places = ['top', 'bottom', 'center', 'left', 'right', 'top left', 'top right', 'bottom left', 'bottom right']

/** Stretches the picture, unless the layout says otherwise. If the layout gives only a position, the picture keeps its own size. */
export const pictureFit = (mode = ''): CSSProperties =>
  places.includes(mode) ? { objectFit: 'none', objectPosition: mode } : { objectFit: fits[mode] ?? 'fill' }
