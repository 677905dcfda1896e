/** Serves every glyph of the icon set as a small file of its own, so a page loads just those it draws. */
import { readdirSync, readFileSync } from 'node:fs'
import { basename, join } from 'node:path'
import type { Plugin } from 'vite'

const SET = join(import.meta.dirname, '../node_modules/remixicon/icons')

export function glyphFiles(): Plugin {
  const files = new Map<string, string>()
  for (const group of readdirSync(SET)) {
    for (const file of readdirSync(join(SET, group))) files.set(basename(file), join(SET, group, file))
  }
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
    },
  }
}
