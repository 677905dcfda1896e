/** Picture captchas: drawn with noise, good for one answer. */
import { randomInt, randomUUID } from 'node:crypto'
import { control, glance } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import type { Captcha } from '@/types/login'
import type { Form } from '../../desk/form'

const captchas = remember(() => ({
  asked: true, waiting: new Map<string, string>(), last: '',
  /** Captchas that were answered correctly for a text message, with the mobile number that it went to. */
  answered: new Map<string, string>(),
}))

export const asksForCaptcha = () => captchas.asked

export function newCaptcha(replaced: string): Captcha {
  captchas.waiting.delete(replaced)
  const id = randomUUID()
  captchas.last = String(randomInt(10_000)).padStart(4, '0')
  captchas.waiting.set(id, captchas.last)
  return { id, img: imageSource(draw(captchas.last)) }
}

/** Right or wrong, an answer uses its captcha up. */
export function checkCaptcha(form: Form) {
  const id = form.text('captcha_id')
  const code = captchas.waiting.get(id)
  captchas.waiting.delete(id)
  if (!code || code !== form.text('captcha_code')) refuse('验证码错误')
}

/** Checks the captcha that a text message needs. A right answer stays good for further messages to the same number. */
export function checkCaptchaFor(form: Form, mobile: string) {
  const id = form.text('captcha_id')
  if (captchas.answered.get(id) !== mobile) checkCaptcha(form)
  captchas.answered.set(id, mobile)
}

/** Base64 in lines, as mail programs write it. */
const imageSource = (svg: string) =>
  `data:image/svg+xml;base64,${Buffer.from(svg).toString('base64').replace(/.{76}/g, '$&\r\n')}`

/** Each digit as strokes in a field of 20 by 32, so that it looks the same with any font. */
const strokes = [
  'M10 2C3 2 3 30 10 30S17 2 10 2Z', 'M5 8L11 2V30', 'M4 9C4 0 16 0 16 9C16 15 5 22 4 30H17', 'M4 5C8 0 16 2 15 9C15 14 10 15 8 15C18 15 18 30 9 30C6 30 4 28 3 26',
  'M13 30V2L3 21H18', 'M16 2H6L5 14C10 10 17 13 17 21C17 30 7 32 3 27', 'M14 2C7 6 3 14 3 22C3 32 17 32 17 22C17 13 5 13 3 22', 'M3 2H17L8 30',
  'M10 15C2 15 3 2 10 2S18 15 10 15C1 15 1 30 10 30S19 15 10 15Z', 'M17 10C17 0 3 0 3 10C3 19 15 19 17 10C17 18 13 26 7 30',
]

function draw(code: string): string {
  const colours = ['#2c5e8f', '#8f3a2c', '#2c7a4b', '#6b3f8a']
  const digits = [...code].map((digit, i) => `<path d="${strokes[Number(digit)]}" stroke="${colours[randomInt(4)]}" stroke-width="3.2"
    transform="translate(${10 + i * 28 + randomInt(4)} ${3 + randomInt(6)}) rotate(${randomInt(-14, 15)} 10 16)"/>`)
  const noise = Array.from({ length: 7 }, () => `<path d="M${randomInt(120)} ${randomInt(44)}q${randomInt(-40, 40)} ${randomInt(-30, 30)} ${randomInt(-70, 70)} ${randomInt(-20, 20)}"
    stroke="${colours[randomInt(4)]}" opacity=".45"/>`)
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 120 44" width="120" height="44" fill="none" stroke-linecap="round" stroke-linejoin="round">
    <path d="M0 0H120V44H0Z" fill="#f3f1ea"/>${noise.join('')}${digits.join('')}</svg>`
}

glance('captcha', 'The code of the last picture captcha.', () => ({ code: captchas.last }))

control('captcha/switch', 'Switches the picture captcha of the login off or on.', { captcha: ['off', 'on'] }, ({ captcha }) => {
  captchas.asked = captcha === 'on'
})
