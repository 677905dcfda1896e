/** Texts that people agree to: a title, then headings, which begin with "# ", and paragraphs, a line each. */
export interface LegalText {
  title: string
  parts: { heading: boolean, text: string }[]
}

/** What the operator leaves unsaid is a line to be filled in. */
export const BLANK = '＿'.repeat(8)

/** "{company}" stands for what `details` say under this name; several things, separated by ";", get a line each. */
export function readLegalText(source: string, details: Readonly<Record<string, string>>): LegalText {
  const [title = '', ...lines] = source.split('\n').filter(Boolean)
  const parts = lines.flatMap(line => {
    const [, name] = /\{(\w+)\}/.exec(line) ?? []
    if (!name) return line
    return (details[name] || BLANK).split(/[;；]/).map(detail => line.replace(`{${name}}`, detail.trim()))
  })
  return { title, parts: parts.map(text => ({ heading: text.startsWith('# '), text: text.replace('# ', '') })) }
}
