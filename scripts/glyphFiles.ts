/**
 * The icon set reaches the client in two ways: glyphs that a template names stand in its code, and every glyph
 * is served as a small file of its own for names that only the running client knows.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import type { NodeTransform } from '@vue/compiler-core'
import type { Plugin } from 'vite'

const SET = join(import.meta.dirname, '../node_modules/remixicon/icons')

const files = new Map<string, string>()
for (const group of readdirSync(SET)) {
  for (const file of readdirSync(join(SET, group))) files.set(basename(file), join(SET, group, file))
}

/** Turns `<Glyph name="home-line" />` into `<Glyph name="home-line" shape="M21 19…" />`. */
export const inlineGlyphs: NodeTransform = node => {
  if (node.type !== ELEMENT || node.tag !== 'Glyph') return
  const name = node.props.find(prop => prop.type === ATTRIBUTE && prop.name === 'name')
  if (name?.type !== ATTRIBUTE || !name.value) return
  const file = files.get(`${name.value.content}.svg`)
  if (!file) throw new Error(`The icon set has no glyph "${name.value.content}"`)
  const content = / d="([^"]+)"/.exec(readFileSync(file, 'utf8'))![1]!
  node.props.push({ ...name, name: 'shape', value: { ...name.value, content } })
}

// Node types of the template compiler, whose own enumeration exists only in its types.
const ELEMENT = 1
const ATTRIBUTE = 6

export function glyphFiles(): Plugin {
  return {
    name: 'glyph-files',
    configureServer(server) {
      server.middlewares.use('/glyphs', (request, response, next) => {
        const file = files.get(basename(request.url ?? ''))
        if (!file) return next()
        response.setHeader('content-type', 'image/svg+xml')
        response.end(readFileSync(file))
      })
    },
    generateBundle() {
      for (const [name, file] of files) this.emitFile({ type: 'asset', fileName: `glyphs/${name}`, source: readFileSync(file) })
      this.emitFile({ type: 'asset', fileName: 'glyphs/license.txt', source: readFileSync(join(SET, '../License')) })
    },
  }
}
