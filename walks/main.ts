/**
 * Takes random walks through ordering and paying. Prints each broken rule, and the shortest steps that lead there.
 *
 *   npm run walks -- 3000 7                 takes 3000 walks, from seed 7 on
 *   npm run walks -- 3000 7 recharge        begins each of them with the step "recharge"
 *   npm run walks -- "buy|wait 1|submit"    takes one walk by these steps, and prints all that happens
 */
import { openAreas } from '../server/desk/openShop'
import { buildClient, starter } from './client'
import { walk } from './search'
import { searchAll } from './searchAll'

const [count = '1000', seed = '1', goal] = process.argv.slice(2)
const client = await buildClient()

let faults = 0
if (/\D/.test(count)) {
  await openAreas()
  const { log, rules } = await walk(starter(client), count.split('|'))
  console.log(log.join('\n'))
  faults = rules.faults.length
} else {
  await searchAll(client, { count: Number(count), seed: Number(seed), goal }, ({ fault, steps }) => {
    console.log(`${fault}\n  ${steps}\n`)
    faults++
  })
  console.log(`${faults || 'No'} rules broken.`)
}
process.exit(faults ? 1 : 0)
