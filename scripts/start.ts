/** Starts the stand-in shop with the client of the current sources. */
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'
import { build } from 'vite'

/** Not in dist/, which holds what an operator has built with his own settings. */
const client = 'dist-start'

const changed = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0
const within = (folder: string) => readdirSync(folder, { encoding: 'utf8', recursive: true }).map(path => join(folder, path))

const sources = ['index.html', 'vite.config.ts', 'package-lock.json', ...['src', 'public', 'scripts'].flatMap(within)]
if (Math.max(...sources.map(changed)) > changed(join(client, 'index.html'))) {
  console.log('Building the client ...')
  await build({ mode: 'demo', logLevel: 'warn', build: { outDir: client } })
}

process.argv.push('--client', client)
await import('../server/main')
