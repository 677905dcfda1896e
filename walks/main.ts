/**
 * `npm run walks -- 3000 7` takes 3000 walks from the seed 7 on, and tells by which steps rules were broken. With "recharge" behind them
 * he wants nothing else; steps such as "buy|wait 1|submit" in place of the numbers are walked once and told line by line.
 */
import { openAreas } from '../server/desk/openShop'
import { buildClient } from './client'
import { repeat, ruleOf, shortest, stroll, type Stroll } from './stroll'

const [count = '1000', first = '1', way] = process.argv.slice(2)
await openAreas()
const start = await buildClient()

const found = new Map<string, Stroll[]>()
if (/\D/.test(count)) {
  const walk = await repeat(start, count.split('|'))
  console.log(walk.told.join('\n'))
  if (walk.faults.length) found.set('', [walk])
} else {
  const begun = performance.now()
  for (let seed = Number(first); seed < Number(first) + Number(count); seed++) {
    const walk = await stroll(start, seed, way)
    const rule = ruleOf(walk)
    if (rule && !found.has(rule)) console.log(`walk ${seed}: ${walk.faults[0]}`)
    if (rule) found.set(rule, [...found.get(rule) ?? [], walk])
  }
  console.log(`${count} walks, ${(Number(count) / (performance.now() - begun) * 1000).toFixed(1)} a second`)
  for (const walks of found.values()) {
    walks.sort((one, other) => one.steps.length - other.steps.length)
    console.log(`\n${walks.length} x ${walks[0]!.faults[0]}\n  ${(await shortest(start, walks[0]!)).join('|')}`)
  }
}
process.exit(found.size ? 1 : 0)
