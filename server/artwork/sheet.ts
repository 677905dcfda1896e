/** Tools for all drawings: seeded chance, colours, and a sheet that collects the paints a drawing uses. */

/** Choices that look free but are the same for the same picture each time. */
export class Chance {
  private state: number

  constructor(seed: string) {
    let hash = 2166136261
    for (const letter of seed) hash = Math.imul(hash ^ (letter.codePointAt(0) ?? 0), 16777619)
    // Names that differ in one letter must not start alike.
    hash = Math.imul(hash ^ (hash >>> 16), 0x85ebca6b)
    hash = Math.imul(hash ^ (hash >>> 13), 0xc2b2ae35)
    this.state = (hash ^ (hash >>> 16)) >>> 0
  }

  next(): number {
    this.state = (this.state + 0x6d2b79f5) >>> 0
    let t = this.state
    t = Math.imul(t ^ (t >>> 15), t | 1)
    t ^= t + Math.imul(t ^ (t >>> 7), t | 61)
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296
  }

  between(low: number, high: number): number {
    return low + (high - low) * this.next()
  }

  /** True in `share` of all cases. */
  happens(share: number): boolean {
    return this.next() < share
  }

  pick<T>(choices: readonly T[]): T {
    return choices[Math.floor(this.next() * choices.length)] as T
  }
}

const channels = (colour: string) => [1, 3, 5].map(at => parseInt(colour.slice(at, at + 2), 16))
const hex = (value: number) => Math.round(value).toString(16).padStart(2, '0')

/** `share` of the way from one "#rrggbb" colour to another. */
export function mix(from: string, to: string, share: number): string {
  const target = channels(to)
  return '#' + channels(from).map((value, i) => hex(value + ((target[i] ?? 0) - value) * share)).join('')
}

// Light is warm and shadow leans to violet: plain white and black make colours look dusty.
export const lit = (colour: string, share = 0.3) => mix(colour, '#fffaf0', share)
export const shaded = (colour: string, share = 0.3) => mix(colour, '#1d1440', share)
export const sheer = (colour: string, opacity: number) => colour + hex(opacity * 255)

const short = (value: number) => String(Math.round(value * 10) / 10)

/** A drawing in progress. Its short side is 200 units long, whatever size it is shown in. */
export class Sheet {
  readonly chance: Chance
  readonly w: number
  readonly h: number
  private readonly paints = new Map<string, string>()

  constructor(seed: string, private readonly width: number, private readonly height: number) {
    const unit = 200 / Math.min(width, height)
    this.w = width * unit
    this.h = height * unit
    this.chance = new Chance(seed)
  }

  /** The upper part of the sheet, for a drawing that leaves room below. */
  upper(h: number): Sheet {
    return Object.assign(Object.create(this) as Sheet, { h })
  }

  private paint(kind: string, place: string, inside: string): string {
    const key = `${kind} ${place}>${inside}`
    const id = this.paints.get(key) ?? `p${this.paints.size}`
    this.paints.set(key, id)
    return `url(#${id})`
  }

  private stops(colours: readonly string[]): string {
    return colours
      .map((colour, i) => `<stop offset="${short((i / (colours.length - 1)) * 100)}%" stop-color="${colour}"/>`)
      .join('')
  }

  /** Colours spread evenly over a shape, downwards at 90 degrees. */
  linear(colours: readonly string[], degrees = 90): string {
    const x = Math.cos((degrees * Math.PI) / 180) / 2
    const y = Math.sin((degrees * Math.PI) / 180) / 2
    const [x1, y1, x2, y2] = [0.5 - x, 0.5 - y, 0.5 + x, 0.5 + y].map(value => value.toFixed(2))
    return this.paint('linearGradient', `x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}"`, this.stops(colours))
  }

  /** Colours from a shape's middle (or another point of it, in shares) outwards. */
  radial(colours: readonly string[], cx = 0.5, cy = 0.5, r = 0.5): string {
    return this.paint('radialGradient', `cx="${cx}" cy="${cy}" r="${r}"`, this.stops(colours))
  }

  /** A body of one colour under the light that all drawings share, from the upper left. */
  body(colour: string, depth = 1): string {
    return this.linear([lit(colour, 0.28 * depth), colour, shaded(colour, 0.26 * depth)], 60)
  }

  /** A ball of one colour under the same light. */
  ball(colour: string): string {
    return this.radial([lit(colour, 0.5), colour, shaded(colour, 0.3)], 0.35, 0.3, 0.75)
  }

  /** An upright cylinder: dark edges, a bright streak left of the middle. */
  tube(colour: string): string {
    return this.linear([shaded(colour, 0.2), lit(colour, 0.35), colour, colour, shaded(colour, 0.32)], 0)
  }

  clip(shape: string): string {
    return this.paint('clipPath', '', shape)
  }

  /** The finished SVG. In a box of other proportions it is stretched or cropped like a photo. */
  finish(...parts: string[]): string {
    const paints = [...this.paints].map(([key, id]) => {
      const kind = key.slice(0, key.indexOf(' '))
      return `<${kind} id="${id}"${key.slice(kind.length)}</${kind}>`
    })
    return `<svg xmlns="http://www.w3.org/2000/svg" width="${this.width}" height="${this.height}" `
      + `viewBox="0 0 ${short(this.w)} ${short(this.h)}" preserveAspectRatio="none"><defs>${paints.join('')}</defs>${parts.join('')}</svg>`
  }
}

type Look = Record<string, string | number>
const attributes = (look: Look) => Object.entries(look).map(([name, value]) => ` ${name}="${value}"`).join('')

export const path = (d: string, fill: string, look: Look = {}) => `<path d="${d}" fill="${fill}"${attributes(look)}/>`

export const line = (d: string, stroke: string, width: number, look: Look = {}) =>
  `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${short(width)}" stroke-linecap="round" stroke-linejoin="round"${attributes(look)}/>`

/** A line cut into pieces: a row of keys, stitches, windows. */
export const dashes = (d: string, stroke: string, width: number, pattern: string) =>
  `<path d="${d}" fill="none" stroke="${stroke}" stroke-width="${short(width)}" stroke-dasharray="${pattern}"/>`

export const oval = (cx: number, cy: number, rx: number, ry: number, fill: string, look: Look = {}) =>
  `<ellipse cx="${short(cx)}" cy="${short(cy)}" rx="${short(rx)}" ry="${short(ry)}" fill="${fill}"${attributes(look)}/>`

export const disc = (cx: number, cy: number, r: number, fill: string, look: Look = {}) => oval(cx, cy, r, r, fill, look)

export const box = (x: number, y: number, w: number, h: number, r: number, fill: string, look: Look = {}) =>
  `<rect x="${short(x)}" y="${short(y)}" width="${short(w)}" height="${short(h)}" rx="${short(r)}" fill="${fill}"${attributes(look)}/>`

/** Parts moved, scaled and turned together. */
export const placed = (x: number, y: number, scale: number, turn: number, ...parts: string[]) =>
  `<g transform="translate(${short(x)} ${short(y)}) scale(${scale.toFixed(3)}) rotate(${short(turn)})">${parts.join('')}</g>`

/** Parts drawn from above, laid on the ground. */
export const lying = (x: number, y: number, ...parts: string[]) =>
  `<g transform="matrix(1 -.16 .42 .62 ${short(x)} ${short(y)})">${parts.join('')}</g>`

export const mirrored = (...parts: string[]) => `<g transform="scale(-1 1)">${parts.join('')}</g>`

export const within = (clip: string, ...parts: string[]) => `<g clip-path="${clip}">${parts.join('')}</g>`

/** A closed path through points, for faceted things. */
export const facet = (points: readonly (readonly [number, number])[], fill: string, look: Look = {}) =>
  path(`M${points.map(([x, y]) => `${short(x)} ${short(y)}`).join('L')}Z`, fill, look)

/** `count` copies of something, each told its number. */
export const row = (count: number, draw: (i: number) => string) =>
  Array.from({ length: Math.max(0, Math.round(count)) }, (_, i) => draw(i)).join('')

/** The soft shadow of a thing that stands on the ground. */
export const shadow = (sheet: Sheet, cx: number, cy: number, rx: number, ry = rx * 0.16, strength = 0.45) =>
  oval(cx, cy, rx, ry, sheet.radial(['#1d1440', '#1d1440', '#1d1440'].map((c, i) => sheer(c, [strength, strength * 0.45, 0][i] ?? 0))))
