/** Turns the drawings of this folder into the PNG files that an image server delivers under the same names. */
import { mkdirSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { fileURLToPath } from 'node:url'
import { Resvg } from '@resvg/resvg-js'

const SOURCES = import.meta.dirname

const changedAt = (file: string) => statSync(file, { throwIfNoEntry: false })?.mtimeMs ?? 0

function toPng(svg: string): Buffer {
  const drawing = new Resvg(svg, { font: { loadSystemFonts: false } })
  // Phones show three pixels to a point; the few pictures as wide as the screen stay light with two.
  const zoom = drawing.width > 300 ? 2 : 3
  return new Resvg(svg, { font: { loadSystemFonts: false }, fitTo: { mode: 'zoom', value: zoom } }).render().asPng()
}

/** Writes every picture below `target`, leaving out those that are newer than their drawing. */
export function renderPictures(target: string): void {
  const drawings = readdirSync(SOURCES, { recursive: true, encoding: 'utf8' }).filter(name => name.endsWith('.svg'))
  const rendererChanged = changedAt(fileURLToPath(import.meta.url))
  for (const name of drawings) {
    const source = join(SOURCES, name)
    const picture = join(target, name.replace(/svg$/, 'png'))
    if (changedAt(picture) > Math.max(changedAt(source), rendererChanged)) continue
    mkdirSync(dirname(picture), { recursive: true })
    writeFileSync(picture, toPng(readFileSync(source, 'utf8')))
  }
}

if (process.argv[1] === fileURLToPath(import.meta.url)) renderPictures(process.argv[2] ?? 'dist-pictures')
