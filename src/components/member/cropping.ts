import { computed, reactive } from 'vue'

const MOST = 6

/** A picture behind a square window. It can be moved and enlarged, and fills the window whatever is done to it. */
export function useCropping(side: number) {
  /** In the picture's own pixels. */
  const picture = reactive({ width: 1, height: 1 })
  /** How far its middle is from the window's, and how much larger it is than it has to be. */
  const view = reactive({ x: 0, y: 0, scale: 1 })
  /** How many pixels of the screen one of the picture takes. */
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

  /** Enlarges the picture around a point, told from the window's middle, which stays where it is. */
  function zoom(times: number, x = 0, y = 0): void {
    const scale = Math.min(MOST, Math.max(1, view.scale * times))
    const change = 1 - scale / view.scale
    view.scale = scale
    move((x - view.x) * change, (y - view.y) * change)
  }

  /** What the window shows, in the picture's own pixels. */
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
