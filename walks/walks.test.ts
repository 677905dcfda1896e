import { beforeAll, expect, test } from 'vitest'
import { openAreas } from '../server/desk/openShop'
import { buildClient, starter, type Start } from './client'
import { known } from './known'
import { walk, type Finding } from './search'
import { searchAll } from './searchAll'

/** Milliseconds that a busy machine may take for the build, and again for all walks. */
const PATIENCE = 600_000

let start: Start
/** Random walks run in other processes, while this one repeats the known faults. */
let searched: Promise<Finding[]>
beforeAll(async () => {
  const client = await buildClient()
  const findings: Finding[] = []
  searched = searchAll(client, { seed: 1, count: 200 }, finding => findings.push(finding)).then(() => findings)
  await openAreas()
  start = starter(client)
}, PATIENCE)

test.each(Object.entries(known))('stays mended: %s', async (_, steps) => {
  expect((await walk(start, steps.split('|'))).rules.faults).toEqual([])
})

test('in 200 random walks, members order and pay only what they have confirmed, and only once', async () => {
  expect(await searched).toEqual([])
}, PATIENCE)
