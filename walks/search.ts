/** Takes random walks, and shortens those that break a rule. */
import fc from 'fast-check'
import type { Start } from './client'
import { goals, steps } from './steps'
import { Walk } from './walk'

/** Takes the steps that can be done, then goes on until the member has what they want. */
export async function walk(start: Start, names: readonly string[]): Promise<Walk> {
  const walk = await Walk.begin(start)
  const fail = (fault: unknown) => walk.rules.broken('error in the client', String(fault))
  process.on('unhandledRejection', fail)
  for (const name of names) {
    if (name === GO_ON) await walk.goOn()
    else if (!await walk.act(name)) walk.note(`    (can't be done here: ${name})`)
    if (walk.rules.faults.length) break
  }
  if (!walk.rules.faults.length) await walk.end()
  process.off('unhandledRejection', fail)
  walk.browser.close()
  return walk
}

/** Stands for whatever step leads on to the goal. About one step in five does. */
const GO_ON = 'on'
/** Each walk takes a few random steps more often than the others. So two rare events also meet in one walk. */
const FAVOURITES = 4
const randomStep: fc.Arbitrary<string | number> = fc.oneof(
  { weight: 700, arbitrary: fc.constant(GO_ON) },
  { weight: 500, arbitrary: fc.nat(FAVOURITES - 1) },
  ...Object.entries(steps).map(([name, { weight }]) => ({ weight: Math.round(weight * 10), arbitrary: fc.constant(name) })),
)

/** Most steps can't be done at the moment when they come, so a walk needs many. */
const LENGTH = 100

const randomSteps = (goal?: string) => fc.tuple(
  goal ? fc.constant(goal) : fc.constantFrom(...Object.keys(goals)),
  fc.array(fc.constantFrom(...Object.keys(steps)), { minLength: FAVOURITES, maxLength: FAVOURITES }),
  fc.array(randomStep, { maxLength: LENGTH, size: 'max' }),
).map(([goal, favourites, rest]) => [goal, 'wait 1', ...rest.map(step => typeof step === 'number' ? favourites[step]! : step)])

export interface Search {
  /** The same seed gives the same walks. */
  seed: number
  count: number
  /** The first step of each walk. Without it, each walk begins with a random goal. */
  goal?: string
  /** Rules that were found broken before. They aren't reported again. */
  known?: string[]
}

export interface Finding { rule: string, fault: string, steps: string }

/** Finds the broken rules, and for each the shortest steps that lead there. */
export async function search(start: Start, { seed, count, goal, known = [] }: Search): Promise<Finding[]> {
  const findings: Finding[] = []
  // Each round finds one rule, and the next rounds pass over it.
  for (;;) {
    let found: Finding | undefined
    await fc.check(fc.asyncProperty(randomSteps(goal), async names => {
      const { rules: { faults }, done } = await walk(start, names)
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
