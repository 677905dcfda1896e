/** Walks that nobody has thought of. */
import { deeds, onwards, ways } from './deeds'
import type { Start } from './tab'
import { Walk } from './walk'

const LENGTH = 30

export interface Stroll { steps: string[], told: string[], faults: string[] }

async function finish(walk: Walk): Promise<Stroll> {
  if (!walk.rules.faults.length) await walk.end()
  walk.browser.close()
  return { steps: walk.done, told: walk.told, faults: walk.rules.faults }
}

export async function repeat(start: Start, steps: string[]): Promise<Stroll> {
  const walk = await Walk.begin(start)
  for (const step of steps) await walk.act(step)
  return finish(walk)
}

/** Each number gives another walk, and the same one every time. `way` is what he wants, unless the walk is to choose. */
export async function stroll(start: Start, seed: number, way?: string): Promise<Stroll> {
  const random = randomFrom(seed)
  const pick = () => Object.keys(ways)[Math.floor(random() * Object.keys(ways).length)]!
  // With one or two things to get, they are walked more deeply.
  const own = way ? [way] : [pick(), ...random() < 0.3 ? [pick()] : []]
  const walk = await Walk.begin(start)
  for (const step of [own[0]!, 'wait 1']) await walk.act(step)
  while (walk.done.length < LENGTH && !walk.rules.faults.length) {
    if (random() < 0.3) {
      for (const step of onwards) if (await walk.act(step)) break
      continue
    }
    // Two waits in a row are a longer one.
    const isIdle = (name: string) => name in ways ? !own.includes(name) : name.startsWith('wait') && walk.done.at(-1)!.startsWith('wait')
    const can = Object.entries(deeds).filter(([name, { find }]) => !isIdle(name) && find(walk))
    let left = random() * can.reduce((sum, [, { weight }]) => sum + weight, 0)
    await walk.act((can.find(([, { weight }]) => (left -= weight) < 0) ?? can[0]!)[0])
  }
  return finish(walk)
}

function randomFrom(seed: number): () => number {
  return () => {
    seed = seed + 0x6D2B79F5 | 0
    let bits = Math.imul(seed ^ seed >>> 15, 1 | seed)
    bits = bits + Math.imul(bits ^ bits >>> 7, 61 | bits) ^ bits
    return ((bits ^ bits >>> 14) >>> 0) / 4294967296
  }
}

/** The rule without what it is about. */
export const ruleOf = ({ faults }: Stroll) => faults[0]?.split(':')[0]

/** Leaves out steps as long as the walk breaks the same rule. */
export async function shortest(start: Start, found: Stroll): Promise<string[]> {
  let { steps } = found
  for (let size = Math.ceil(steps.length / 2); size; size = size === 1 ? 0 : Math.ceil(size / 2)) {
    for (let place = 0; place < steps.length;) {
      const shorter = await repeat(start, steps.toSpliced(place, size))
      if (ruleOf(shorter) === ruleOf(found)) steps = shorter.steps
      else place += size
    }
  }
  return steps
}
