/** Nothing happens in the shop while nobody looks. Whoever does looks first at what was due in the meantime. */
const duties: (() => void)[] = []
const conclusions: (() => void)[] = []

/** `run` does all that is due by now, and nothing when it is called again. */
export const duty = (run: () => void) => void duties.push(run)

/** Likewise, for what follows from all others: it finds each order as it is now. */
export const lastDuty = (run: () => void) => void conclusions.push(run)

export function doDuties() {
  for (const run of [...duties, ...conclusions]) run()
}
