/** Codes sent by text message. The `key` of a request tells which code it answers. */
import { randomInt, randomUUID } from 'node:crypto'
import { now } from '../../desk/clock'
import { glance } from '../../desk/controls'
import type { Form } from '../../desk/form'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'

const VALID_SECONDS = 10 * 60

interface Sent { mobile: string, code: string, until: number }

const messages = remember(() => ({ sent: new Map<string, Sent>(), last: { mobile: '', code: '' } }))

/** Sends a code, and returns its key. */
export function sendCode(mobile: string): { key: string } {
  if (!/^1[3-9]\d{9}$/.test(mobile)) refuse('请输入正确的手机号')
  const key = randomUUID()
  const code = String(randomInt(10_000)).padStart(4, '0')
  messages.sent.set(key, { mobile, code, until: now() + VALID_SECONDS })
  messages.last = { mobile, code }
  return { key }
}

/** Checks `key` and `code` of a form for the number that the code went to. */
export function compareCode(form: Form, mobile: string) {
  const sent = messages.sent.get(form.text('key'))
  if (!sent || sent.mobile !== mobile || sent.code !== form.text('code') || now() > sent.until) refuse('动态码错误或已失效')
}

/** Checks a code and uses it up. So check first whatever else may be refused. */
export function checkCode(form: Form, mobile: string) {
  compareCode(form, mobile)
  messages.sent.delete(form.text('key'))
}

glance('sms', 'The last code sent by text message, and to whom.', () => messages.last)
