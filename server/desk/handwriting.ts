/**
 * The hand that the shop writes its answers in. Shops of the same make don't agree: 1 may come as "1", "30.00" as 30, a name of digits
 * as a number, an empty list as null, and no record as an empty one.
 */
import { control } from './controls'
import { remember } from './memory'

const hand = remember(() => ({ numbersAsTexts: false, digitsAsNumbers: false, nothingAsNull: false, noRecord: null as object | null }))

/** A reply, or a frame of a socket, as it travels. */
export function written(record: unknown): string {
  return JSON.stringify(record, Object.values(hand).some(Boolean) ? (_, value) => inHand(value) : undefined)
}

function inHand(value: unknown): unknown {
  if (value === null) return hand.noRecord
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
    return JSON.stringify(JSON.parse(text), (_, value) => inHand(value))
  } catch {
    return text
  }
}

control('handwriting', 'Writes all further answers in another hand: 1 as "1", "30.00" as 30 and "2046" as 2046, "" and [] as null, null as [] or {}. What is left out is as usual.', {
  numbers: ['numbers', 'texts'], digits: ['texts', 'numbers'], nothing: ['empty', 'null'], none: ['null', 'list', 'record'],
}, ({ numbers, digits, nothing, none }) => {
  Object.assign(hand, {
    numbersAsTexts: numbers === 'texts', digitsAsNumbers: digits === 'numbers', nothingAsNull: nothing === 'null', noRecord: { null: null, list: [], record: {} }[none],
  })
})
