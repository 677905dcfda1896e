/** The page at "/dev/". It shows all glances, and a form for each control. */
import { controls, glances, type Fields } from './controls'
import type { Form } from './form'

const signs: Record<string, string> = { '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' }
const safe = (value: unknown) => String(value).replace(/[&<>"]/g, sign => signs[sign] ?? sign)
const shown = (value: unknown) => safe(JSON.stringify(value ?? 'done', null, 1))

function input(name: string, usual: Fields[string], given: string | undefined): string {
  if (typeof usual === 'object') {
    const options = usual.map(choice => `<option${choice === given ? ' selected' : ''}>${safe(choice)}</option>`)
    return `<select name="${safe(name)}">${options.join('')}</select>`
  }
  return `<input name="${safe(name)}" value="${safe(given ?? usual)}"${typeof usual === 'number' ? ' inputmode="decimal"' : ''}>`
}

const style = `
  body { font: 15px/1.5 system-ui, sans-serif; max-width: 720px; margin: 0 auto; padding: 16px; color: #222; background: #f6f6f4 }
  h1 { font-size: 22px; margin: 0 0 16px } h1 a { color: inherit; text-decoration: none } h2 { margin: 12px 0 0 } p { margin: 0 0 8px }
  hr { margin: 20px 0; border: 0 } details { background: #fff; border-radius: 8px; padding: 0 16px; margin: 8px 0; overflow: hidden }
  summary { padding: 10px 0; cursor: pointer; overflow: hidden; white-space: nowrap; text-overflow: ellipsis } summary b, h2 { font: bold 15px monospace }
  label { display: flex; align-items: center; gap: 8px; margin: 6px 0 } label span { width: 104px }
  input, select { flex: 1; min-width: 0; box-sizing: border-box; height: 40px; font: inherit; font-size: 16px; padding: 0 8px; border: 1px solid #bbb; border-radius: 6px; background: #fff }
  button { font: inherit; height: 40px; padding: 0 24px; margin: 6px 0 14px; border: 0; border-radius: 6px; background: #2c5e4f; color: #fff }
  pre { overflow: auto; max-height: 240px; margin: 0 0 12px; font-size: 13px } .told { border-left: 3px solid #2c5e4f; padding-left: 12px; white-space: pre-wrap }
`

/** The noun that a name belongs to: "clock" for "clock", "clock/set" and "clock/advance". */
const nounOf = (name: string) => name.split('/')[0]!

/** Nouns that every tester needs. They stand first. */
const general = ['accounts', 'sms', 'clock', 'reset', 'lose', 'delay', 'break', 'refuse', 'faults', 'recover', 'door', 'handwriting', 'sockets']

interface Use {
  name: string
  given?: Form
  answer: unknown
}

function form(name: string, fields: Fields, use?: Use) {
  const given = (field: string) => use?.given?.has(field) ? use.given.text(field) : undefined
  const inputs = Object.entries(fields).map(([field, usual]) =>
    `<label><span>${safe(field)}</span>${input(field, usual, given(field))}</label>`)
  const answer = use ? `<pre class="told">${shown(use.answer)}</pre>` : ''
  // The anchor brings the browser back to the same control.
  return `${answer}<form method="post" action="/dev/${safe(name)}#${safe(name)}">${inputs.join('')}<button>Do it</button></form>`
}

/** The whole page. `use` is the control that has just run, with its answer. */
export function controlPage(use?: Use): string {
  const entries = [
    ...[...glances].map(([name, { about, read }]) => ({ name, about, content: `<pre>${shown(read())}</pre>` })),
    ...[...controls].map(([name, { about, fields }]) => ({ name, about, content: form(name, fields, name === use?.name ? use : undefined) })),
  ]
  const section = (noun: string) => {
    const own = entries.filter(({ name }) => nounOf(name) === noun)
    const verbs = own.map(({ name }) => name.slice(noun.length + 1)).filter(Boolean).join(', ')
    const parts = own.map(({ name, about, content }) => `<h2 id="${safe(name)}">${safe(name)}</h2><p>${safe(about)}</p>${content}`)
    return `<details${use && nounOf(use.name) === noun ? ' open' : ''}>
      <summary><b>${safe(noun)}</b> ${safe(verbs || own[0]!.about)}</summary>${parts.join('')}</details>`
  }
  const others = [...new Set(entries.map(({ name }) => nounOf(name)))].filter(noun => !general.includes(noun)).sort()
  return `<!doctype html><html lang="en"><head><meta charset="utf-8"><meta name="viewport" content="width=device-width">
    <title>The stand-in shop</title><link rel="icon" href="data:,"><style>${style}</style></head><body><h1><a href="/dev/">The stand-in shop</a></h1>
    ${general.map(section).join('')}<hr>${others.map(section).join('')}
    <p>For journeys: POST "/dev/" and the name with the same fields, form-encoded, does it, and what is left out is as shown here;
      GET reads. Both answer with JSON.</p></body></html>`
}
