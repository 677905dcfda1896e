/** What the shop remembers between requests, and how it forgets. */
const memories: (() => void)[] = []

/** A record that begins as `begin` gives it, and does so again after a reset. Keep the record and change its fields. */
export function remember<T extends object>(begin: () => T): T {
  const memory = begin()
  memories.push(() => {
    for (const field of Object.keys(memory)) Reflect.deleteProperty(memory, field)
    Object.assign(memory, begin())
  })
  return memory
}

/** Everything begins anew, in the order in which it was first remembered. */
export function forgetAll() {
  for (const begin of memories) begin()
}
