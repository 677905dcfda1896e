import { beforeAll, expect, test } from 'vitest'
import { openAreas } from '../server/desk/openShop'
import { buildClient, starter, type Start } from './client'
import { searchAll } from './crew'
import { known } from './known'
import { walk, type Finding } from './search'

let start: Start
/** Other processes search while the known lines are walked here. */
let searched: Promise<Finding[]>
beforeAll(async () => {
  const client = await buildClient()
  const findings: Finding[] = []
  searched = searchAll(client, { seed: 1, count: 200 }, finding => findings.push(finding)).then(() => findings)
  await openAreas()
  start = starter(client)
}, 180_000)

test.each(Object.entries(known))('not any more: %s', async (_, steps) => {
  expect((await walk(start, steps.split('|'))).rules.faults).toEqual([])
})

test('whatever happens on the way, members get and pay what they have confirmed, once', async () => {
  expect(await searched).toEqual([])
}, 120_000)
