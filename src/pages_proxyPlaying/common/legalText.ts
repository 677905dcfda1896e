/** Texts that people agree to: a title, then headings, which begin with "# ", and paragraphs, a line each. */
export interface LegalText {
  title: string
  parts: { heading: boolean, text: string }[]
}

/** Stands for a detail that the operator hasn't given, as a line to be filled in. */
export const BLANK = '＿'.repeat(8)

/** "{company}" in a line gives way to `details.company`. Where that names several things, separated by ";", each gets a line. */
export function readLegalText(source: string, details: Readonly<Record<string, string>>): LegalText {
  const [title = '', ...lines] = source.split('\n').filter(Boolean)
  const parts = lines.flatMap(line => {
    const [, name] = /\{(\w+)\}/.exec(line) ?? []
    if (!name) return line
    return (details[name] || BLANK).split(/[;；]/).map(detail => line.replace(`{${name}}`, detail.trim()))
  })
  return { title, parts: parts.map(text => ({ heading: text.startsWith('# '), text: text.replace('# ', '') })) }
}
