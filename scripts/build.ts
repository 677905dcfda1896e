/** Builds the client for an operator: static files in dist/, the client's own pictures among them. */
import { appendFileSync, readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { build } from 'vite'
import { renderPictures } from '../pictures/render'
import { readSettings } from './settings'

try {
  readSettings('production', '.')
} catch (fault) {
  console.error((fault as Error).message)
  process.exit(1)
}

console.log('Building the client ...')
await build({ logLevel: 'warn' })
renderPictures('dist/upload/client')
// The package of the mp3 encoder tells only its own licence, not that of what it has compiled.
appendFileSync('dist/licenses.md', readFileSync('scripts/lame.md'))

for (const file of readdirSync('dist/assets')) {
  if (readFileSync(join('dist/assets', file), 'utf8').includes('shellScript')) {
    throw new Error(`dist/assets/${file} lets a script take the place of the phone's services; only builds for tests may.`)
  }
}
