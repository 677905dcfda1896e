/** Reads the JSON text that the shop writes within its records. */
import { isRecord } from '@/types/isRecord'
import type { JsonText } from '@/types/member'
import { asRows, parsed, readAnswer } from './reading'

/** A list of records as such or as JSON text; "null", broken texts and everything else count as an empty one. */
export function listOf<Entry>(given: JsonText<Entry[]> | undefined): Entry[]
export function listOf<Entry>(given: Entry[] | ''): Entry[]
export function listOf<Entry>(given: unknown): Entry[]
export function listOf<Entry>(given: unknown): Entry[] {
  const list = asRows(readText(given))
  return Array.isArray(list) ? list.filter(isRecord) as Entry[] : []
}

/** The same for one record. */
export function recordOf<Fields extends object>(given: JsonText<Fields> | undefined): Partial<Fields>
export function recordOf<Fields extends object>(given: Fields | ''): Partial<Fields>
export function recordOf<Fields extends object>(given: unknown): Partial<Fields>
export function recordOf<Fields extends object>(given: unknown): Partial<Fields> {
  const record = readText(given)
  return isRecord(record) ? record : {}
}

const readText = (given: unknown) => typeof given === 'string' ? readAnswer(parsed(given)) : given
