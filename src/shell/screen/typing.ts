/** Rules for typing that hold for the fields of all pages. */
import { isForComposing } from './composing'

const LINE = 'input:not([type="radio"], [type="checkbox"], [type="range"]):enabled'
/** Phone, card and identity numbers, and codes. */
const NUMBER = 'input[data-number]'

/** Starts these rules. It is called with each page that may have fields, and a further call changes nothing. */
export function guideTyping(): void {
  document.addEventListener('compositionstart', composeOpenly, true)

  document.addEventListener('beforeinput', write, true)
  for (const event of ['input', 'compositionend']) document.addEventListener(event, tidy, true)

  // Phones look at the key's name before the field itself hears of its focus.
  for (const event of ['pointerdown', 'focusin']) {
    document.addEventListener(event, nameNextKey)
  }
  document.addEventListener('keydown', goOn)
}

/**
 * Keeps `v-model` from waiting for the end of a word. Some phones compose all words, and a member who taps a button or goes back in
 * the middle of one would lose it.
 */
const composeOpenly = (event: Event) => event.stopPropagation()

/** The digits of a number that was copied as people write it, such as "+86 138-1234 5678"; any other text as it is. */
function bare(text: string): string {
  const digits = text.normalize('NFKC').replace(/[\s\p{Pd}\p{Cf}]/gu, '').replace(/^\+86/, '')
  return /^\d*x?$/i.test(digits) ? digits : text
}

/** The longest number that a field takes. `data-number` has it, since `maxlength` would cut a copied number before its gaps are out. */
const lengthOf = (field: HTMLInputElement) => Number(field.dataset.number) || Infinity

/** Lets as much of a number into its field as there is room for. */
function write(event: InputEvent): void {
  const field = event.target as HTMLInputElement
  if (!event.data || !event.cancelable || !field.matches(NUMBER)) return
  const room = lengthOf(field) - field.value.length + field.selectionEnd! - field.selectionStart!
  const fitting = bare(event.data).slice(0, Math.max(0, room))
  if (fitting === event.data) return
  event.preventDefault()
  // Unlike a new value, this can be undone.
  if (fitting) document.execCommand('insertText', false, fitting)
}

/** Does the same for numbers that were composed, or filled in by the phone. */
function tidy(event: Event): void {
  const field = event.target as HTMLInputElement
  if ((event as InputEvent).isComposing || !field.matches(NUMBER)) return
  const { value } = field
  const caret = bare(value.slice(0, field.selectionEnd!)).length
  const digits = bare(value)
  // Surplus digits were typed just before the caret, which may be in the middle of a number.
  const end = Math.max(0, caret - Math.max(0, digits.length - lengthOf(field)))
  const fitting = (digits.slice(0, end) + digits.slice(caret)).slice(0, lengthOf(field))
  if (fitting === value) return
  field.value = fitting
  // In a field that was filled in from elsewhere, this would take the focus.
  if (field === document.activeElement) field.setSelectionRange(end, end)
  if (event.type !== 'input') field.dispatchEvent(new Event('input', { bubbles: true }))
}

/** The next field of the same form or, where there is none, of the same page. */
function nextField(field: HTMLInputElement): HTMLElement | undefined {
  const fields = [...document.querySelectorAll<HTMLInputElement>(`${LINE}, textarea:enabled`)]
    .filter(({ form }) => form === field.form)
    .filter(other => other.getClientRects().length && !other.closest('[inert]'))
  return fields[fields.indexOf(field) + 1]
}

/** Fields whose return key gets its label here. All others have a label of their own. */
const named = new WeakSet<Element>()

function nameReturnKey(field: Element): void {
  if (!(field instanceof HTMLInputElement) || !field.matches(LINE) || (field.enterKeyHint && !named.has(field))) return
  named.add(field)
  field.enterKeyHint = nextField(field) ? 'next' : field.form ? 'go' : 'done'
}

const nameNextKey = ({ target }: Event) => nameReturnKey((target as Element).closest('label')?.control ?? target as Element)

/** The return key leads from field to field. From the last one it sends the form, unless it says that it only puts the keyboard away. */
function goOn(event: KeyboardEvent): void {
  const field = event.target as HTMLInputElement
  if (event.key !== 'Enter' || !field.matches(LINE)) return
  if (isForComposing(event)) return event.preventDefault()
  nameReturnKey(field)
  const next = field.enterKeyHint === 'next' ? nextField(field) : undefined
  if (!next && field.enterKeyHint !== 'done') return
  event.preventDefault()
  if (!next) return field.blur()
  nameReturnKey(next)
  next.focus()
}
