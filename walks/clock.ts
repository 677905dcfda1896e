/** The clock of a walk. It only moves while the walk waits, and then runs the timers that are due. So a walk of hours takes seconds. */

interface Timer {
  due: number
  run: () => void
}

/** The time at which each walk begins, in milliseconds. */
export const BEGIN = Date.UTC(2026, 5, 1, 3)

const timers = new Set<Timer>()
export const clock = { time: BEGIN }
Date.now = () => clock.time

export function after(wait: number, run: () => void): Timer {
  const timer = { due: clock.time + Math.max(0, wait || 0), run }
  timers.add(timer)
  return timer
}
export const callOff = (timer: Timer) => void timers.delete(timer)

/** Waits until all promises that need no timer are settled. */
export const settled = () => new Promise<void>(resolve => setImmediate(resolve))

export async function pass(seconds: number): Promise<void> {
  await settled()
  const end = clock.time + seconds * 1000
  for (let next = first(end); next; next = first(end)) {
    timers.delete(next)
    clock.time = Math.max(clock.time, next.due)
    next.run()
    await settled()
  }
  clock.time = end
}

/** The next timer that is due until then. Of several for the same moment, the one that was set first. */
function first(end: number): Timer | undefined {
  let next: Timer | undefined
  for (const timer of timers) if (timer.due <= end && (!next || timer.due < next.due)) next = timer
  return next
}

export function resetClock(): void {
  timers.clear()
  clock.time = BEGIN
}
