/** An editable field that holds text with little pictures in it. What is read from it has each picture's code in its place. */

interface InlinePicture {
  code: string
  src: string
}

const CODE = 'code'

export function textOf(field: Element): string {
  const text = read(field).replaceAll('\u00a0', ' ')
  // A line break at the very end only gives the caret a place to stand.
  return text.endsWith('\n') ? text.slice(0, -1) : text
}

function read(parent: Node): string {
  let text = ''
  for (const node of parent.childNodes) {
    if (node instanceof Text) text += node.data
    else if (node instanceof HTMLBRElement) text += '\n'
    else if (node instanceof HTMLImageElement) text += node.dataset[CODE] ?? ''
    // Some browsers put each line into an element of its own.
    else text += (text && !text.endsWith('\n') ? '\n' : '') + read(node)
  }
  return text
}

export function setText(field: Element, text: string, pictures: readonly InlinePicture[]): void {
  const known = new Map(pictures.map(picture => [picture.code, picture]))
  field.replaceChildren(...text.split(/(\[[^[\]]*\])/).map(part => {
    const picture = known.get(part)
    if (!picture) return part
    const drawn = Object.assign(document.createElement('img'), { src: picture.src, alt: '' })
    drawn.dataset[CODE] = picture.code
    return drawn
  }))
  field.scrollTop = field.scrollHeight
}
