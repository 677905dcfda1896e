import { scriptable } from '../scriptable'

/** Milliseconds since the epoch, by the phone's clock. */
export const now = scriptable('now', () => Date.now())

/** Whether a moment is less than so many milliseconds away. It may lie ahead, if the phone's clock has been set back since. */
export const isRecent = (moment: number, span: number) => Math.abs(now() - moment) < span

/** Milliseconds with a fraction, from a start of its own: for measuring, not for telling the time. */
export const ticks = scriptable('ticks', () => performance.now())

/** Runs before each drawing of the screen. Returns a function that ends this. */
export const onEachFrame = scriptable('onEachFrame', (run: () => void): () => void => {
  let frame = requestAnimationFrame(function next() {
    frame = requestAnimationFrame(next)
    run()
  })
  return () => cancelAnimationFrame(frame)
})
