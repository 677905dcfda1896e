/** Walks that nobody has thought of. */
import fc from 'fast-check'
import type { Start } from './client'
import { deeds, ways } from './deeds'
import { Walk } from './walk'

/** Walks by these steps, as far as they can be done, and on to a natural end. */
export async function walk(start: Start, steps: readonly string[]): Promise<Walk> {
  const walk = await Walk.begin(start)
  const fail = (fault: unknown) => walk.rules.broken('fault in the client', String(fault))
  process.on('unhandledRejection', fail)
  for (const step of steps) {
    if (step === ON) await walk.goOn()
    else if (!await walk.act(step)) walk.say(`    (can't be done here: ${step})`)
    if (walk.rules.faults.length) break
  }
  if (!walk.rules.faults.length) await walk.end()
  process.off('unhandledRejection', fail)
  walk.browser.close()
  return walk
}

/** One step in five leads on to what the member wants. */
const ON = 'on'
/** So many deeds come more often in a walk than in others: what is rare meets what is rare. */
const FAVOURITES = 4
const step: fc.Arbitrary<string | number> = fc.oneof(
  { weight: 700, arbitrary: fc.constant(ON) },
  { weight: 500, arbitrary: fc.nat(FAVOURITES - 1) },
  ...Object.entries(deeds).map(([name, { weight }]) => ({ weight: Math.round(weight * 10), arbitrary: fc.constant(name) })),
)

/** Most of a walk's steps can't be done where they come. */
const LENGTH = 100

const steps = (way?: string) => fc.tuple(
  way ? fc.constant(way) : fc.constantFrom(...Object.keys(ways)),
  fc.array(fc.constantFrom(...Object.keys(deeds)), { minLength: FAVOURITES, maxLength: FAVOURITES }),
  fc.array(step, { maxLength: LENGTH, size: 'max' }),
).map(([way, favourites, rest]) => [way, 'wait 1', ...rest.map(step => typeof step === 'number' ? favourites[step]! : step)])

export interface Search {
  /** With the same one the same walks are taken. */
  seed: number
  count: number
  /** What the member wants; without it this is left to chance. */
  way?: string
  /** Rules of which it is known that they are broken. */
  known?: string[]
}

export interface Finding { rule: string, fault: string, steps: string }

/** Promises for each rule that was broken the shortest steps. */
export async function search(start: Start, { seed, count, way, known = [] }: Search): Promise<Finding[]> {
  const findings: Finding[] = []
  for (;;) {
    let found: Finding | undefined
    await fc.check(fc.asyncProperty(steps(way), async steps => {
      const { rules: { faults }, done } = await walk(start, steps)
      const rule = faults[0]?.split(':')[0]
      if (!rule || known.includes(rule) || (found && found.rule !== rule)) return
      found = { rule, fault: faults[0]!, steps: done.join('|') }
      throw new Error(rule)
    }), { seed, numRuns: count })
    if (!found) return findings
    findings.push(found)
    known.push(found.rule)
  }
}
