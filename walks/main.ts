/**
 * `npm run walks -- 3000 7` takes 3000 walks from seed 7 on, and tells by which steps a rule was broken; with "recharge" behind these numbers
 * the member wants nothing else. Steps such as "buy|wait 1|submit" in their place are walked once, and told line by line.
 */
import { openAreas } from '../server/desk/openShop'
import { buildClient, starter } from './client'
import { searchAll } from './crew'
import { walk } from './search'

const [count = '1000', seed = '1', way] = process.argv.slice(2)
const client = await buildClient()

let faults = 0
if (/\D/.test(count)) {
  await openAreas()
  const { told, rules } = await walk(starter(client), count.split('|'))
  console.log(told.join('\n'))
  faults = rules.faults.length
} else {
  await searchAll(client, { count: Number(count), seed: Number(seed), way }, ({ fault, steps }) => {
    console.log(`${fault}\n  ${steps}\n`)
    faults++
  })
  console.log(`${faults || 'No'} rules broken.`)
}
process.exit(faults ? 1 : 0)
