/**
 * The hand that the shop writes its answers in. Shops of the same make don't agree: 1 may come as "1", false as 0, "30.00" as 30, a name of digits
 * as a number, an empty list as null, no record as an empty one, and a list that has lost an entry as a record of numbers.
 */
import { control } from './controls'
import { remember } from './memory'

type Fields = Record<string, unknown>

const hand = remember(() => ({
  numbersAsTexts: false, digitsAsNumbers: false, nothingAsNull: false, noRecord: null as object | null, numbered: false, untoldAsNull: false,
  flagsAsNumbers: false,
  emptied: undefined as ((name: string, record: Fields) => boolean) | undefined,
}))

const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Which records a shop may have to leave empty. Those in a list, and the reply itself, are never so. */
const emptied = {
  none: undefined,
  innermost: (name: string, record: Fields) => isField(name) && !Object.values(record).some(isRecord),
  fields: isField,
  // Whoever has no record is logged out.
  answers: (name: string, record: Fields) => name === 'data' && !('member_code' in record),
}
function isField(name: string) {
  return name !== 'data' && !/^\d*$/.test(name)
}

/** Fields that some shops write as null where others leave them out, by one that stands beside them. */
const untold: Record<string, string> = { goods_form: 'form_data', controller: 'val', sku_spec_format: 'member_card_list' }

/** A reply, or a frame of a socket, as it travels. */
export function written(record: unknown): string {
  return JSON.stringify(record, Object.values(hand).some(Boolean) ? (name, value) => inHand(arranged(name, value)) : undefined)
}

/** What becomes of lists and records. Of those that travel as texts only the lists change. */
function arranged(name: string, value: unknown): unknown {
  if (!isRecord(value)) return numbered(value)
  if (hand.emptied?.(name, value)) return {}
  if (hand.noRecord && name === 'data' && isEmptyPage(value)) return null
  const missing = hand.untoldAsNull ? Object.keys(untold).filter(beside => beside in value).map(beside => [untold[beside], null]) : []
  return { ...Object.fromEntries(missing), ...value }
}

const numbered = (value: unknown) =>
  hand.numbered && Array.isArray(value) && value.length ? Object.fromEntries(value.map((entry, place) => [2 * place, entry])) : value

const isEmptyPage = ({ list, count, page_count, ...others }: Fields) => Array.isArray(list) && !list.length && !Object.keys(others).length

function inHand(value: unknown): unknown {
  if (value === null) return hand.noRecord
  if (typeof value === 'boolean' && hand.flagsAsNumbers) return inHand(Number(value))
  if (typeof value === 'number') return hand.numbersAsTexts ? String(value) : value
  if (Array.isArray(value) ? !value.length : value === '') return hand.nothingAsNull ? null : value
  if (typeof value !== 'string') return value
  // A serial is longer, and what begins with 0 is a code: as numbers they would be others.
  if (/^-?(0|[1-9]\d{0,14})(\.\d\d)?$/.test(value)) return hand.digitsAsNumbers ? Number(value) : value
  return /^[[{]/.test(value) ? innerJson(value) : value
}

/** Layouts and the like travel as JSON within the JSON. */
function innerJson(text: string): string {
  try {
    return JSON.stringify(JSON.parse(text), (_, value) => inHand(numbered(value)))
  } catch {
    return text
  }
}

control('handwriting', 'Writes all further answers in another hand: 1 as "1", true as 1, "30.00" as 30 and "2046" as 2046, "" and [] as null, null and a page without rows as [] or {}, lists as records by numbers, some fields as null that are usually left out. It can also leave records empty: all fields that hold one, only the innermost, or whole answers.', {
  numbers: ['numbers', 'texts'], digits: ['texts', 'numbers'], nothing: ['empty', 'null'], none: ['null', 'list', 'record'],
  lists: ['lists', 'records'], flags: ['flags', 'numbers'], untold: ['missing', 'null'], emptied: ['none', 'innermost', 'fields', 'answers'],
}, ({ numbers, digits, nothing, none, lists, flags, untold, emptied: which }) => {
  Object.assign(hand, {
    numbersAsTexts: numbers === 'texts', digitsAsNumbers: digits === 'numbers', nothingAsNull: nothing === 'null', noRecord: { null: null, list: [], record: {} }[none],
    numbered: lists === 'records', flagsAsNumbers: flags === 'numbers', untoldAsNull: untold === 'null', emptied: emptied[which],
  })
})
