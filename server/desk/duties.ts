/** The shop has no timers. Before a request is answered, all that has fallen due in the meantime is done. */
const duties: (() => void)[] = []
const conclusions: (() => void)[] = []

/** `run` does all that is due by now, and nothing when it is called again. */
export const duty = (run: () => void) => void duties.push(run)

/** The same, but after all others: for what depends on how they leave the orders. */
export const lastDuty = (run: () => void) => void conclusions.push(run)

export function doDuties() {
  for (const run of [...duties, ...conclusions]) run()
}
