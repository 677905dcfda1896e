/** Mixes two colours of six hexadecimal digits; a ratio of 0 gives the first, 1 the second. */
export function colourBlend(colour1: string, colour2: string, ratio: number): string {
  const share = Math.min(1, Math.max(0, ratio))
  const mixed = [1, 3, 5].map(at => {
    const value = Math.round(channel(colour1, at) * (1 - share) + channel(colour2, at) * share)
    return (Number.isNaN(value) ? 0 : value).toString(16).padStart(2, '0')
  })
  return `#${mixed.join('')}`
}

/** Adds an amount to each of red, green and blue. */
export function lightenDarkenColor(colour: string, amount: number): string {
  const hash = colour.startsWith('#') ? '#' : ''
  const changed = [0, 2, 4].map(at => {
    const value = Number.parseInt(colour.slice(hash.length + at, hash.length + at + 2), 16) + amount
    return Math.min(255, Math.max(0, value)).toString(16).padStart(2, '0')
  })
  return hash + changed.join('')
}

const channel = (colour: string, at: number) => Number.parseInt(colour.slice(at, at + 2), 16)
