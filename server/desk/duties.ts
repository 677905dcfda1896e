/** Work that falls due by the clock. The shop has no timers: it does this work before it answers the next request. */
const duties: (() => void)[] = []
const conclusions: (() => void)[] = []

/** Adds a duty. `run` does all that is due by now; called again, it must do nothing twice. */
export const duty = (run: () => void) => void duties.push(run)

/** Adds a duty that runs after all others, because it depends on the state in which they leave the orders. */
export const lastDuty = (run: () => void) => void conclusions.push(run)

export function doDuties() {
  for (const run of [...duties, ...conclusions]) run()
}
