/** Takes many walks at the same time, on all processors. */
import { fork } from 'node:child_process'
import { once } from 'node:events'
import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import type { Finding, Search } from './search'

/** So many walks belong to one seed. */
const EACH = 25

/** Calls `tell` for each rule that is broken. `client` is the code of the client. */
export async function searchAll(client: string, { seed, count, way }: Search, tell: (finding: Finding) => void): Promise<void> {
  const searches = Array.from({ length: Math.ceil(count / EACH) }, (_, place) => ({
    seed: seed + place, count: Math.min(EACH, count - place * EACH), way,
  }))
  const known = new Set<string>()
  await Promise.all(searches.slice(0, availableParallelism()).map(async () => {
    const walker = fork(fileURLToPath(new URL('../scripts/run.mjs', import.meta.url)), ['walks/walker.ts'])
    const ended = once(walker, 'exit').then(() => {
      throw new Error('A walker has given up.')
    })
    walker.send(client)
    for (let next = searches.shift(); next; next = searches.shift()) {
      walker.send({ ...next, known: [...known] } satisfies Search)
      const [findings] = await Promise.race([once(walker, 'message'), ended]) as [Finding[]]
      for (const finding of findings) if (!known.has(finding.rule)) {
        known.add(finding.rule)
        tell(finding)
      }
    }
    ended.catch(() => {})
    walker.kill()
  }))
}
