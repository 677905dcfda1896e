/** Starts the stand-in shop with the client of the current sources. */
import { readdirSync, statSync } from 'node:fs'
import { join } from 'node:path'

const changed = (path: string) => statSync(path, { throwIfNoEntry: false })?.mtimeMs ?? 0
const newest = (folder: string): number => readdirSync(folder, { withFileTypes: true })
  .reduce((time, entry) => Math.max(time, entry.isDirectory() ? newest(join(folder, entry.name)) : changed(join(folder, entry.name))), changed(folder))

const sources = ['src', 'scripts', 'pictures'].map(newest)
const files = ['index.html', 'vite.config.ts', 'package-lock.json'].map(changed)
if (Math.max(...sources, ...files) > changed('dist/index.html')) await import('./build')

await import('../server/main')
