/** Checks what a member has typed, before it is sent. */
import { pointOut } from '@/shell/screen/fields'
import { showToast } from '../toast'

export type Rule = { name: string, errorMsg: string } & (
  | { checkType: 'required' | 'phoneno' }
  /** At least so many characters. */
  | { checkType: 'lengthMin', checkRule: number }
  | { checkType: 'reg', checkRule: string }
)

/** The message of the last check that failed. */
export let error = ''
/** The field that it is about. */
let refused = ''

/** Whether every rule holds; those behind the first broken one are not looked at. */
export function check(record: object, rules: readonly Rule[]): boolean {
  const fields = record as Record<string, unknown>
  const broken = rules.find(rule => !holds(rule, String(fields[rule.name] ?? '')))
  if (broken) ({ errorMsg: error, name: refused } = broken)
  return !broken
}

/** The same, and tells the member what is wrong, at the control that is named as the rule. */
export function checkAloud(record: object, rules: readonly Rule[]): boolean {
  const sound = check(record, rules)
  if (!sound) refuseField(error, refused)
  return sound
}

export function refuseField(title: string, field: Element | string): void {
  showToast({ title })
  pointOut(field)
}

function holds(rule: Rule, text: string): boolean {
  switch (rule.checkType) {
    case 'required': return text !== ''
    case 'phoneno': return /^1[3-9]\d{9}$/.test(text)
    case 'lengthMin': return text.length >= rule.checkRule
    case 'reg': return new RegExp(rule.checkRule).test(text)
  }
}
