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
  h1 { font-size: 22px; margin: 0 } h1 a { color: inherit; text-decoration: none } h2 { font-size: 15px; margin: 24px 0 8px } p { margin: 4px 0 12px }
  details, section { background: #fff; border-radius: 8px; padding: 0 16px; margin: 8px 0; overflow: hidden }
  summary { padding: 10px 0; cursor: pointer; list-style: none } summary::-webkit-details-marker { display: none }
  summary b { display: block; font-family: monospace } summary b::after { content: '▾'; float: right; color: #888 }
  label { display: flex; align-items: center; gap: 8px; margin: 6px 0 } label span { width: 104px }
  input, select { flex: 1; min-width: 0; box-sizing: border-box; height: 40px; font: inherit; font-size: 16px; padding: 0 8px; border: 1px solid #bbb; border-radius: 6px; background: #fff }
  button { font: inherit; height: 40px; padding: 0 24px; margin: 6px 0 14px; border: 0; border-radius: 6px; background: #2c5e4f; color: #fff }
  pre { overflow: auto; max-height: 240px; margin: 0 0 12px; font-size: 13px } .told { border: 2px solid #2c5e4f; padding-top: 10px }
`

const entry = (name: string, about: string, open: boolean, content: string) =>
  `<details${open ? ' open' : ''}><summary><b>${safe(name)}</b>${safe(about)}</summary>${content}</details>`

/** `told` is what the control just used has answered. */
export function controlPage(told?: { name: string, answer: unknown }): string {
  const readings = byName(glances).map(([name, { about, read }]) => {
    const reading = shown(read())
    return entry(name, about, reading.length < 100, `<pre>${reading}</pre>`)
  })
  const forms = byName(controls).map(([name, { about, fields }]) => entry(name, about, name === told?.name, `
    <form method="post" action="/dev/${safe(name)}">
      ${Object.entries(fields).map(([field, usual]) => `<label><span>${safe(field)}</span>${input(field, usual)}</label>`).join('')}
      <button>Do it</button></form>`))
  return `<!doctype html><html lang="en"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>The stand-in shop</title><link rel="icon" href="data:,"><style>${style}</style></head><body><h1><a href="/dev/">The stand-in shop</a></h1>
    ${told ? `<section class="told"><b>${safe(told.name)}</b><pre>${shown(told.answer)}</pre></section>` : ''}
    <h2>What can be done</h2>${forms.join('')}<h2>What can be read</h2>${readings.join('')}
    <p>For journeys: POST "/dev/" and the name with the same fields, form-encoded, does it, and what is left out is as shown here;
      GET reads. Both answer with JSON.</p></body></html>`
}
