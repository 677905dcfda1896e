/** The fields of a form, on the screen. */
import { scrollBehavior } from '../phone/system'
import { scriptable } from '../scriptable'

const CONTROLS = 'input, textarea, select, button, [tabindex]'

/** The last visible field of that name: panels come later in the document than the page that they cover. */
const fieldNamed = (name: string) =>
  [...document.getElementsByName(name)].filter(field => field.getClientRects().length && !field.closest('.page-hidden')).at(-1)

let forget = () => {}

/** Takes the member to a field that was refused, and marks it until they tap it or type in it. A text is the `name` of its control. */
export const pointOut = scriptable('pointOut', (field: Element | string): void => {
  forget()
  const found = typeof field === 'string' ? fieldNamed(field) : field
  if (!found) return
  const whole = found.closest('label') ?? found
  const control = found.matches(CONTROLS) ? found as HTMLElement : found.querySelector<HTMLElement>(CONTROLS)

  whole.setAttribute('data-refused', '')
  control?.setAttribute('aria-invalid', 'true')
  control?.focus({ preventScroll: true })
  whole.scrollIntoView({ block: 'start', behavior: scrollBehavior() })

  forget = () => {
    whole.removeAttribute('data-refused')
    control?.removeAttribute('aria-invalid')
  }
  for (const event of ['input', 'click']) whole.addEventListener(event, forget, { once: true })
})
