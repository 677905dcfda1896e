/** Starts the stand-in shop with the client of the current sources. */
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

const changed = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0
const within = (folder: string) => readdirSync(folder, { encoding: 'utf8', recursive: true }).map(path => join(folder, path))

const sources = ['index.html', 'vite.config.ts', 'package-lock.json', ...['src', 'pictures', 'scripts'].flatMap(within)]
if (Math.max(...sources.map(changed)) > changed('dist/index.html')) await import('./build')

await import('../server/main')
