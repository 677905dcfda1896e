/** A legal text: a title, then headings and paragraphs, one on each line. Headings begin with "# ". */
interface LegalText {
  title: string
  parts: { heading: boolean, text: string }[]
}

/** Stands for a detail that the operator hasn't given. It looks like a line to be filled in. */
export const BLANK = '＿'.repeat(8)

/** Reads a text. "{company}" in a line is replaced by `details.company`. If that names several things, separated by ";", each gets a line. */
export function readLegalText(source: string, details: Readonly<Record<string, string>>): LegalText {
  const [title = '', ...lines] = source.split('\n').filter(Boolean)
  const parts = lines.flatMap(line => {
    const [, name] = /\{(\w+)\}/.exec(line) ?? []
    if (!name) return line
    return (details[name] || BLANK).split(/[;；]/).map(detail => line.replace(`{${name}}`, detail.trim()))
  })
  return { title, parts: parts.map(text => ({ heading: text.startsWith('# '), text: text.replace('# ', '') })) }
}
