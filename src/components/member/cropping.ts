import { computed, reactive } from 'vue'

const MOST = 6

/** Moves and enlarges a picture behind a square window. The picture always fills the window. */
export function useCropping(side: number) {
  /** The picture's size, in its own pixels. */
  const picture = reactive({ width: 1, height: 1 })
  /** The distance from the window's middle to the picture's, and the enlargement beyond the smallest size that fills the window. */
  const view = reactive({ x: 0, y: 0, scale: 1 })
  /** The number of screen pixels for one pixel of the picture. */
  const ratio = computed(() => side / Math.min(picture.width, picture.height) * view.scale)

  function begin(width: number, height: number): void {
    Object.assign(picture, { width, height })
    Object.assign(view, { x: 0, y: 0, scale: 1 })
  }

  function move(x: number, y: number): void {
    const within = (place: number, length: number) => {
      const room = Math.max(0, length * ratio.value - side) / 2
      return Math.min(room, Math.max(-room, place))
    }
    view.x = within(view.x + x, picture.width)
    view.y = within(view.y + y, picture.height)
  }

  /** Enlarges the picture around a point, which stays in place. The point is measured from the window's middle. */
  function zoom(times: number, x = 0, y = 0): void {
    const scale = Math.min(MOST, Math.max(1, view.scale * times))
    const change = 1 - scale / view.scale
    view.scale = scale
    move((x - view.x) * change, (y - view.y) * change)
  }

  /** The square that the window shows, in the picture's own pixels. */
  const cut = () => {
    const length = side / ratio.value
    return {
      left: (picture.width - length) / 2 - view.x / ratio.value,
      top: (picture.height - length) / 2 - view.y / ratio.value,
      side: length,
    }
  }

  const style = computed(() => ({
    width: `${picture.width * ratio.value}px`,
    height: `${picture.height * ratio.value}px`,
    transform: `translate(-50%, -50%) translate(${view.x}px, ${view.y}px)`,
  }))

  return { view, style, begin, move, zoom, cut, most: MOST }
}
