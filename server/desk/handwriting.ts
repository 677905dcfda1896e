/** The hand that the shop writes its answers in. Shops of the same make don't agree: 1 may come as "1", "30.00" as 30, an empty list as null. */
import { control } from './controls'
import { remember } from './memory'

const hand = remember(() => ({ numbersAsTexts: false, amountsAsNumbers: false, nothingAsNull: false }))

/** A reply, or a frame of a socket, as it travels. */
export function written(record: unknown): string {
  if (!Object.values(hand).includes(true)) return JSON.stringify(record)
  return JSON.stringify(record, function (this: unknown, field, value) {
    return this === record && ['code', 'message'].includes(field) ? value : inHand(value)
  })
}

function inHand(value: unknown): unknown {
  if (typeof value === 'number') return hand.numbersAsTexts ? String(value) : value
  if (Array.isArray(value) ? !value.length : value === '') return hand.nothingAsNull ? null : value
  if (typeof value !== 'string') return value
  if (/^-?\d+\.\d\d$/.test(value)) return hand.amountsAsNumbers ? Number(value) : value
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

control('handwriting', 'Writes the fields of all further answers in another hand: 1 as "1", "30.00" as 30, "" and [] as null. What is left out is as usual.', {
  numbers: ['numbers', 'texts'], amounts: ['texts', 'numbers'], nothing: ['empty', 'null'],
}, ({ numbers, amounts, nothing }) => {
  Object.assign(hand, { numbersAsTexts: numbers === 'texts', amountsAsNumbers: amounts === 'numbers', nothingAsNull: nothing === 'null' })
})
