/** Marks the button or link under a finger with `data-pressed`, for the style sheet to show the press. */
const TAPPABLE = ':is(button, a, [role="link"], [role="button"]):not(:disabled, [aria-disabled="true"])'
/** Milliseconds until a press is shown: a finger that is about to scroll has moved on by then. */
const SETTLED = 60
/** Milliseconds for which even a quick tap is shown. */
const SEEN = 120
/** Pixels that a finger may move during a tap. */
const STRAY = 10

export function showPresses(): void {
  let pressed: Element | null = null
  let start = { clientX: 0, clientY: 0 }
  let timer: ReturnType<typeof setTimeout> | undefined

  const mark = () => pressed?.setAttribute('data-pressed', '')
  function release() {
    clearTimeout(timer)
    pressed?.removeAttribute('data-pressed')
    pressed = null
  }
  document.addEventListener('pointerdown', event => {
    release()
    start = event
    pressed = (event.target as Element).closest(TAPPABLE)
    timer = setTimeout(mark, SETTLED)
  })
  document.addEventListener('pointermove', ({ clientX, clientY }) => {
    if (pressed && Math.hypot(clientX - start.clientX, clientY - start.clientY) > STRAY) release()
  })
  document.addEventListener('pointerup', () => {
    clearTimeout(timer)
    mark()
    timer = setTimeout(release, SEEN)
  })
  document.addEventListener('pointercancel', release)
}
