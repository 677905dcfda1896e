/** The operator's settings. One that can't work ends the build. Otherwise members would only see requests that fail. */
import { readFileSync } from 'node:fs'
import { loadEnv } from 'vite'

const web = /^https?:\/\//i
const forms: Record<string, [form: RegExp, example: string]> = {
  TAVRIN_BASE_PATH: [/^[^:]*$/, '/h5/'],
  TAVRIN_BASE_URL: [web, 'https://shop.example'],
  TAVRIN_H5_DOMAIN: [web, 'https://m.shop.example'],
  TAVRIN_IMG_DOMAIN: [web, 'https://img.shop.example'],
  TAVRIN_PRICE_CATEGORY: [/^\d+$/, '72'],
  TAVRIN_RECHARGE_URL: [web, 'https://recharge.shop.example/'],
  TAVRIN_WEB_SOCKET: [/^wss?:\/\//i, 'wss://shop.example/wss'],
}

const known = [...Object.keys(forms), ...readFileSync('src/vite-env.d.ts', 'utf8').match(/TAVRIN_\w+/g)!]

/** Leaves out settings that are empty or still hold a `{{placeholder}}`. */
export function checked(settings: Record<string, string>): Record<string, string> {
  const given = Object.entries(settings).filter(([, value]) => value && !value.includes('{{'))
  const wrong = given.flatMap(([name, value]) => {
    if (!known.includes(name)) return `There is no setting ${name}`
    const [form, example] = forms[name] ?? []
    const works = !form || (form.test(value) && (!example!.includes('://') || URL.canParse(value)))
    return works ? [] : `${name} is "${value}". Write it like ${example}`
  })
  if (wrong.length) throw new Error(wrong.join('\n'))
  return Object.fromEntries(given)
}

export const readSettings = (mode: string, folder: string | false) => checked(loadEnv(mode, folder, 'TAVRIN_'))
