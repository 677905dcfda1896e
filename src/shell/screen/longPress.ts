const HELD = 500
/** Pixels that a finger may move while it presses. */
const STRAY = 10

/** Lets an element do something when it is held: `<button v-bind="longPress(remove)">`. The tap that ends it does nothing more. */
export function longPress(run: () => void) {
  let timer: ReturnType<typeof setTimeout> | undefined
  let start = { clientX: 0, clientY: 0 }
  let done = false

  const end = () => clearTimeout(timer)
  function press() {
    end()
    if (done) return
    done = true
    run()
  }
  return {
    onPointerdown(event: PointerEvent) {
      start = event
      done = false
      timer = setTimeout(press, HELD)
    },
    onPointermove({ clientX, clientY }: PointerEvent) {
      if (Math.hypot(clientX - start.clientX, clientY - start.clientY) > STRAY) end()
    },
    onPointerup: end,
    onPointercancel: end,
    // Some phones report a long press only like this, and so does a keyboard's menu key.
    onContextmenu(event: Event) {
      event.preventDefault()
      press()
    },
    onClickCapture(event: Event) {
      if (done) event.stopImmediatePropagation()
      done = false
    },
  }
}
