/** The page at "/dev/": all that can be read from the shop or done to it, each with a form. */
import { controls, glances, type Fields } from './controls'

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const safe = (value: unknown) => String(value).replace(/[&<>"]/g, sign => signs[sign] ?? sign)
const shown = (value: unknown) => safe(JSON.stringify(value ?? 'done', null, 1))

const byName = <T>(entries: Map<string, T>) => [...entries].sort(([a], [b]) => a.localeCompare(b))

function input(name: string, usual: Fields[string]): string {
  if (typeof usual === 'object') {
    return `<select name="${safe(name)}">${usual.map(choice => `<option>${safe(choice)}</option>`).join('')}</select>`
  }
  return `<input name="${safe(name)}" value="${safe(usual)}"${typeof usual === 'number' ? ' inputmode="decimal"' : ''}>`
}

const style = `
  body { font: 15px/1.5 system-ui, sans-serif; max-width: 720px; margin: 0 auto; padding: 16px; color: #222; background: #f6f6f4 }
  section { background: #fff; border-radius: 8px; padding: 12px 16px; margin: 12px 0 }
  h1 { font-size: 22px } h2 { font-size: 15px; margin: 0; font-family: monospace } p { margin: 4px 0 8px }
  label { display: flex; align-items: center; gap: 8px; margin: 6px 0 } label span { width: 104px }
  input, select { flex: 1; min-width: 0; font: inherit; padding: 6px; border: 1px solid #bbb; border-radius: 6px; background: #fff }
  button { font: inherit; padding: 6px 20px; border: 0; border-radius: 6px; background: #2c5e4f; color: #fff }
  pre { overflow: auto; max-height: 240px; margin: 0; font-size: 13px } .told { border: 2px solid #2c5e4f }
`

/** `told` is what the control just used has answered. */
export function controlPage(told?: { name: string, answer: unknown }): string {
  const readings = byName(glances).map(([name, { about, read }]) => `
    <section><h2>GET /dev/${safe(name)}</h2><p>${safe(about)}</p><pre>${shown(read())}</pre></section>`)
  const forms = byName(controls).map(([name, { about, fields }]) => `
    <section><h2>POST /dev/${safe(name)}</h2><p>${safe(about)}</p><form method="post" action="/dev/${safe(name)}">
      ${Object.entries(fields).map(([field, usual]) => `<label><span>${safe(field)}</span>${input(field, usual)}</label>`).join('')}
      <button>Do it</button></form></section>`)
  return `<!doctype html><html lang="en"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>The stand-in shop</title><style>${style}</style></head><body><h1><a href="/dev/">The stand-in shop</a></h1>
    ${told ? `<section class="told"><h2>${safe(told.name)}</h2><pre>${shown(told.answer)}</pre></section>` : ''}
    <p>A journey sends the same fields, form-encoded; what it leaves out is as shown here. It gets JSON back.</p>
    ${forms.join('')}${readings.join('')}</body></html>`
}
