/** Reads the JSON text that the shop writes within its records. */
import { isRecord } from '@/types/isRecord'
import type { JsonText } from '@/types/member'
import { asRows, readAnswer } from './reading'

/** A list of records as such or as JSON text; "null", broken texts and everything else count as an empty one. */
export function listOf<Entry>(given: JsonText<Entry[]> | undefined): Entry[]
export function listOf<Entry>(given: Entry[] | ''): Entry[]
export function listOf<Entry>(given: unknown): Entry[]
export function listOf<Entry>(given: unknown): Entry[] {
  const list = asRows(parsed(given))
  return Array.isArray(list) ? list.filter(isRecord) as Entry[] : []
}

/** The same for one record. */
export function recordOf<Fields extends object>(given: JsonText<Fields> | undefined): Partial<Fields>
export function recordOf<Fields extends object>(given: Fields | ''): Partial<Fields>
export function recordOf<Fields extends object>(given: unknown): Partial<Fields>
export function recordOf<Fields extends object>(given: unknown): Partial<Fields> {
  const record = parsed(given)
  return isRecord(record) ? record : {}
}

function parsed(given: unknown): unknown {
  if (typeof given !== 'string') return given
  try {
    return readAnswer(JSON.parse(given))
  } catch {
    return undefined
  }
}
