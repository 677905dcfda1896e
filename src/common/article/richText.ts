/**
 * Turns the HTML of articles and descriptions into elements that are safe to draw. Only what is listed here is kept.
 * The result can't run code, leave its place on the page, or lead anywhere but to the web, a phone number or a page of the client.
 */
import { parseMarkup, type MarkupElement, type MarkupNode } from '@/shell/screen/markup'
import { img } from '../images'
import { knownRoute, outsideAddress } from '../page/outsideAddress'

interface RichElement {
  tag: string
  attributes: Record<string, string>
  style: Record<string, string>
  /** The page of the client that a tap opens. */
  route?: string
  /** Whether it holds nothing but pictures. */
  pictures: boolean
  children: RichNode[]
}
export type RichNode = string | RichElement

/** The element that each HTML element becomes. Of any other element only the content stays. */
const tags = new Map([
  ...['p', 'div', 'span', 'br', 'hr', 'h1', 'h2', 'h3', 'h4', 'h5', 'h6', 'blockquote', 'pre', 'code', 'ul', 'ol', 'li', 'dl', 'dt', 'dd',
    'b', 'strong', 'i', 'em', 'u', 's', 'del', 'ins', 'sub', 'sup', 'small', 'mark', 'a', 'img',
    'table', 'caption', 'thead', 'tbody', 'tfoot', 'tr', 'th', 'td'].map(tag => [tag, tag] as const),
  ...['article', 'section', 'header', 'footer', 'main', 'aside', 'nav', 'figure', 'figcaption', 'address', 'center', 'form', 'fieldset']
    .map(tag => [tag, 'div'] as const),
  ['font', 'span'], ['strike', 's'],
])

/** Elements that are dropped with all their content. */
const dropped = new Set([
  'script', 'style', 'template', 'noscript', 'title', 'svg', 'math', 'iframe', 'noframes', 'noembed', 'object', 'embed', 'applet',
  'audio', 'video', 'canvas', 'textarea', 'select', 'datalist', 'xmp', 'plaintext',
])

const properties = new Set([
  'color', 'background-color', 'background-image', 'text-align', 'vertical-align', 'text-indent', 'text-decoration', 'line-height', 'letter-spacing',
  'font-size', 'font-weight', 'font-style', 'width', 'height', 'display', 'float', 'clear', 'border-radius', 'border-collapse', 'list-style-type',
  ...['margin', 'padding', 'border'].flatMap(box => [box, ...['top', 'right', 'bottom', 'left'].map(side => `${box}-${side}`)]),
  ...['width', 'style', 'color'].map(part => `border-${part}`),
])

/** Styles that a box around pictures keeps. Indents and line heights are for text; around pictures they leave gaps. */
const aroundPictures = new Set(['text-align', 'background-color', 'width', 'display', 'float', 'clear'])

/** How deep elements may be nested. Of deeper ones only the content stays. */
const DEEPEST = 40

export const htmlToRichNodes = (html: string | null | undefined): RichNode[] => html ? linesOf(built(parseMarkup(html), 0)).flatMap(paragraph) : []

const inLine = new Set(['a', 'span', 'b', 'strong', 'i', 'em', 'u', 's', 'del', 'ins', 'sub', 'sup', 'small', 'mark', 'code', 'img', 'br'])
const isInLine = (node: RichNode | undefined) => node !== undefined && (typeof node === 'string' || inLine.has(node.tag))

/** Groups neighbours that flow in one line of text. Any other element makes a group of its own. */
function linesOf(nodes: RichNode[]): RichNode[][] {
  const lines: RichNode[][] = []
  for (const node of nodes) {
    if (isInLine(node) && isInLine(lines.at(-1)?.[0])) lines.at(-1)!.push(node)
    else lines.push([node])
  }
  return lines
}

/** Pictures without a paragraph get one. */
const paragraph = (line: RichNode[]): RichNode[] =>
  isInLine(line[0]) && holdsPicturesOnly(line) ? [{ tag: 'div', attributes: {}, style: {}, pictures: true, children: line }] : line

const built = (nodes: MarkupNode[], depth: number): RichNode[] =>
  nodes.flatMap(node => typeof node === 'string' ? [node] : rebuilt(node, depth))

function rebuilt({ name, attributes: given, children: inside }: MarkupElement, depth: number): RichNode[] {
  if (dropped.has(name)) return []
  const children = built(inside, depth + 1)
  const tag = tags.get(name)
  if (!tag || depth > DEEPEST) return children
  const style = styleOf(name, given)
  if (tag === 'img') {
    const attributes = pictureOf(given)
    return attributes ? [{ tag, attributes, style, pictures: true, children: [] }] : []
  }
  const pictures = holdsPicturesOnly(children)
  const element: RichElement = {
    tag, children, pictures, attributes: {},
    style: pictures ? Object.fromEntries(Object.entries(style).filter(([property]) => aroundPictures.has(property))) : style,
  }
  if (tag === 'a') Object.assign(element, linkOf(given.href ?? ''))
  if (tag === 'td' || tag === 'th') element.attributes = matching(given, SPAN, 'colspan', 'rowspan')
  return [element]
}

const holdsPicturesOnly = (nodes: RichNode[]) => nodes.some(node => typeof node !== 'string' && node.pictures)
  && nodes.every(node => typeof node === 'string' ? !node.trim() : node.pictures || node.tag === 'br')

function pictureOf(given: MarkupElement['attributes']): Record<string, string> | undefined {
  const src = pictureAddress(given.src ?? '')
  return src ? { src, alt: given.alt ?? '', loading: 'lazy', ...matching(given, LENGTH, 'width', 'height') } : undefined
}

function pictureAddress(text: string): string | undefined {
  const source = text.trim()
  if (/^data:image\/(png|jpe?g|gif|webp);base64,/i.test(source)) return source
  const address = outsideAddress(source.startsWith('//') ? `https:${source}` : source)
  if (!address && /^[a-z][\w+.-]*:/i.test(source)) return
  // `img` takes a comma for the end of the address.
  return outsideAddress(img((address ?? source.replace(/^\/+/, '')).replaceAll(',', '%2C')))
}

function linkOf(href: string): Partial<RichElement> {
  const number = /^\s*tel:([-+\d\s()*#,]+)$/i.exec(href)?.[1]?.replace(/[-\s()]/g, '')
  if (number) return { attributes: { href: `tel:${number}` } }
  const address = outsideAddress(href)
  if (address) return { attributes: { href: address, target: '_blank', rel: 'noopener noreferrer' } }
  return { route: knownRoute(href) }
}

const LENGTH = /^\d{1,4}%?$/
/** Two digits at most: a phone can't lay out a few hundred cells that each span a thousand others. */
const SPAN = /^\d{1,2}$/

const matching = (given: MarkupElement['attributes'], form: RegExp, ...names: string[]) =>
  Object.fromEntries(names.filter(name => form.test(given[name] ?? '')).map(name => [name, given[name]!]))

function styleOf(name: string, given: MarkupElement['attributes']): Record<string, string> {
  const style: Record<string, string> = {}
  const set = (property: string, value: string | undefined) => {
    if (value && properties.has(property) && isHarmless(value) && !(property === 'width' && isStiff(name, value))) style[property] = value
  }
  set('text-align', name === 'center' ? name : given.align)
  set('color', given.color)
  set('background-color', given.bgcolor)
  for (const declaration of (given.style ?? '').split(';')) {
    const [property = '', value = ''] = declaration.split(':').map(part => part.trim().toLowerCase())
    const ground = value.includes('gradient') ? 'background-image' : 'background-color'
    set(property === 'background' ? ground : property, value.replace(/\s*!important$/, ''))
  }
  return fitting(name, style)
}

/** Allows words, colours and lengths, but nothing that fetches, computes or pulls an element over its neighbours. */
function isHarmless(value: string): boolean {
  const words = value.replace(/\b(rgb|hsl)a?\([\d\s.,%]+\)/g, '0').replace(/^linear-gradient\(([^()]+)\)$/, '$1')
  return /^[\w\s#.,%-]+$/.test(words) && !/(^|\s)-/.test(value)
}

/** Columns measured in pixels are made for a desktop screen, and don't fit a phone. */
const isStiff = (name: string, value: string) => ['table', 'td', 'th'].includes(name) && !value.endsWith('%')

/** On a narrow screen a picture keeps its proportions, and a box grows with its text. */
function fitting(name: string, { height, ...style }: Record<string, string>): Record<string, string> {
  if (!height) return style
  if (name !== 'img') return { ...style, 'min-height': height }
  const [wide, high] = [style.width, height].map(length => /^(\d+)px$/.exec(length ?? '')?.[1])
  // Keeps room for the picture before it has loaded.
  return wide && high ? { ...style, 'aspect-ratio': `auto ${wide} / ${high}` } : style
}
