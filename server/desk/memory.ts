/** The shop's state between requests, and its reset. */
const memories: (() => void)[] = []

/** Returns a record that begins as `begin` makes it, and again so after a reset. Change its fields, but never replace the record. */
export function remember<T extends object>(begin: () => T): T {
  const memory = begin()
  memories.push(() => {
    for (const field of Object.keys(memory)) Reflect.deleteProperty(memory, field)
    Object.assign(memory, begin())
  })
  return memory
}

/** Resets all state, in the order in which it was first made. */
export function forgetAll() {
  for (const begin of memories) begin()
}
