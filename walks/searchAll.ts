/** Searches for broken rules with one process for each processor. */
import { fork } from 'node:child_process'
import { once } from 'node:events'
import { availableParallelism } from 'node:os'
import { fileURLToPath } from 'node:url'
import type { Finding, Search } from './search'

const WALKS_PER_SEED = 25

/** Calls `report` once for each broken rule. `client` is the code of the client. */
export async function searchAll(client: string, { seed, count, goal }: Search, report: (finding: Finding) => void): Promise<void> {
  const searches = Array.from({ length: Math.ceil(count / WALKS_PER_SEED) }, (_, place) => ({
    seed: seed + place, count: Math.min(WALKS_PER_SEED, count - place * WALKS_PER_SEED), goal,
  }))
  const known = new Set<string>()
  await Promise.all(searches.slice(0, availableParallelism()).map(async () => {
    const worker = fork(fileURLToPath(new URL('../scripts/run.mjs', import.meta.url)), ['walks/searchWorker.ts'])
    const ended = once(worker, 'exit').then(() => {
      throw new Error('A search process has ended too early.')
    })
    worker.send(client)
    for (let next = searches.shift(); next; next = searches.shift()) {
      worker.send({ ...next, known: [...known] } satisfies Search)
      const [findings] = await Promise.race([once(worker, 'message'), ended]) as [Finding[]]
      for (const finding of findings) if (!known.has(finding.rule)) {
        known.add(finding.rule)
        report(finding)
      }
    }
    ended.catch(() => {})
    worker.kill()
  }))
}
