/**
 * The way in which the shop writes its answers. Real shops differ here: 1 may come as "1", false as 0, "30.00" as 30,
 * a name of digits as a number, an empty list as null, and a missing record as an empty one.
 * A list that has lost an entry may come as a record with numbers for keys.
 */
import { control } from './controls'
import { remember } from './memory'

type Fields = Record<string, unknown>

const handwriting = remember(() => ({
  numbersAsTexts: false, digitsAsNumbers: false, nothingAsNull: false, noRecord: null as object | null, numbered: false, optionalAsNull: false,
  flagsAsNumbers: false,
  emptied: undefined as ((name: string, record: Fields) => boolean) | undefined,
}))

const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null && !Array.isArray(value)

/** Ways in which a shop leaves records empty. Records in a list and the reply itself are never left empty. */
const emptied = {
  none: undefined,
  innermost: (name: string, record: Fields) => isField(name) && !Object.values(record).some(isRecord),
  fields: isField,
  // The member's record is spared: without it the client logs the member out.
  answers: (name: string, record: Fields) => name === 'data' && !('member_code' in record),
}
function isField(name: string) {
  return name !== 'data' && !/^\d*$/.test(name)
}

/** Fields that some shops write as null and others leave out. The key is a field that stands beside each. */
const optional: Record<string, string> = { goods_form: 'form_data', controller: 'val', sku_spec_format: 'member_card_list' }

/** The JSON of a reply or of a socket's frame. */
export function written(record: unknown): string {
  return JSON.stringify(record, Object.values(handwriting).some(Boolean) ? (name, value) => rewritten(arranged(name, value)) : undefined)
}

/** Changes lists and records. Within JSON texts only lists are changed, by `innerJson`. */
function arranged(name: string, value: unknown): unknown {
  if (!isRecord(value)) return numbered(value)
  if (handwriting.emptied?.(name, value)) return {}
  if (handwriting.noRecord && name === 'data' && isEmptyPage(value)) return null
  const missing = handwriting.optionalAsNull ? Object.keys(optional).filter(beside => beside in value).map(beside => [optional[beside], null]) : []
  return { ...Object.fromEntries(missing), ...value }
}

const numbered = (value: unknown) =>
  handwriting.numbered && Array.isArray(value) && value.length ? Object.fromEntries(value.map((entry, place) => [2 * place, entry])) : value

const isEmptyPage = ({ list, count, page_count, ...others }: Fields) => Array.isArray(list) && !list.length && !Object.keys(others).length

function rewritten(value: unknown): unknown {
  if (value === null) return handwriting.noRecord
  if (typeof value === 'boolean' && handwriting.flagsAsNumbers) return rewritten(Number(value))
  if (typeof value === 'number') return handwriting.numbersAsTexts ? String(value) : value
  if (Array.isArray(value) ? !value.length : value === '') return handwriting.nothingAsNull ? null : value
  if (typeof value !== 'string') return value
  // Serials are longer, and codes may begin with 0. As numbers both would change.
  if (/^-?(0|[1-9]\d{0,14})(\.\d\d)?$/.test(value)) return handwriting.digitsAsNumbers ? Number(value) : value
  return /^[[{]/.test(value) ? innerJson(value) : value
}

/** Rewrites JSON that travels as a text within the JSON, such as layouts. */
function innerJson(text: string): string {
  try {
    return JSON.stringify(JSON.parse(text), (_, value) => rewritten(numbered(value)))
  } catch {
    return text
  }
}

control('handwriting', 'Writes all further answers in another way: 1 as "1", true as 1, "30.00" as 30 and "2046" as 2046, "" and [] as null, null and a page without rows as [] or {}, lists as records by numbers, some fields as null that are usually left out. It can also leave records empty: all fields that hold one, only the innermost, or whole answers.', {
  numbers: ['numbers', 'texts'], digits: ['texts', 'numbers'], nothing: ['empty', 'null'], none: ['null', 'list', 'record'],
  lists: ['lists', 'records'], flags: ['flags', 'numbers'], optional: ['missing', 'null'], emptied: ['none', 'innermost', 'fields', 'answers'],
}, ({ numbers, digits, nothing, none, lists, flags, optional, emptied: which }) => {
  Object.assign(handwriting, {
    numbersAsTexts: numbers === 'texts', digitsAsNumbers: digits === 'numbers', nothingAsNull: nothing === 'null', noRecord: { null: null, list: [], record: {} }[none],
    numbered: lists === 'records', flagsAsNumbers: flags === 'numbers', optionalAsNull: optional === 'null', emptied: emptied[which],
  })
})
