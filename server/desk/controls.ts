/**
 * Controls and glances: all that a tester or a journey can do to the shop, or read from it, under "/dev/".
 * Each file adds its own; the page at "/dev/" lists them all.
 */
import type { Form } from './form'
import { refuse } from './refusal'

/** The fields of a control with their defaults: a number, a text, or a list of choices, whose first is the default. */
export type Fields = Record<string, string | number | readonly string[]>

type Given<F extends Fields> = {
  [Name in keyof F]: F[Name] extends readonly (infer Choice)[] ? Choice : F[Name] extends number ? number : string
}

export interface Control {
  about: string
  fields: Fields
  run: (form: Form) => unknown
}

interface Glance {
  about: string
  read: () => unknown
}

export const controls = new Map<string, Control>()
export const glances = new Map<string, Glance>()

/** Adds something to do: a POST to "/dev/" and the name. The reply is what `run` returns. */
export function control<const F extends Fields>(name: string, about: string, fields: F, run: (given: Given<F>) => unknown) {
  controls.set(name, {
    about,
    fields,
    run: form => run(Object.fromEntries(Object.entries(fields).map(([field, usual]) => [field, given(form, field, usual)])) as Given<F>),
  })
}

/** Adds something to read: a GET of "/dev/" and the name. */
export function glance(name: string, about: string, read: () => unknown) {
  glances.set(name, { about, read })
}

function given(form: Form, field: string, usual: Fields[string]): string | number {
  const choices = typeof usual === 'object' ? usual : undefined
  const text = form.has(field) ? form.text(field) : String(choices?.[0] ?? usual)
  if (choices && !choices.includes(text)) refuse(`"${field}" is one of: ${choices.join(', ')}.`)
  if (typeof usual !== 'number') return text
  const number = text === '' ? NaN : Number(text)
  return Number.isNaN(number) ? refuse(`"${field}" is a number.`) : number
}
