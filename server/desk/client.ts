/** Hands out the built client. */
import { readFile, stat } from 'node:fs/promises'
import type { IncomingMessage, ServerResponse } from 'node:http'
import { extname, join, normalize, resolve, sep } from 'node:path'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8', '.js': 'text/javascript; charset=utf-8', '.css': 'text/css; charset=utf-8',
  '.json': 'application/json', '.svg': 'image/svg+xml', '.txt': 'text/plain; charset=utf-8', '.map': 'application/json',
  '.png': 'image/png', '.jpg': 'image/jpeg', '.webp': 'image/webp', '.ico': 'image/x-icon',
  '.woff2': 'font/woff2', '.mp3': 'audio/mpeg', '.wasm': 'application/wasm',
}
const compressible = /text|json|svg|wasm/

/** Files that browsers may keep for good: their names change with their contents. */
const lasting = /^\/(assets|glyphs)\//

/** Every page of the client has an address of its own. */
const isPage = (path: string) => path === '/' || /^\/pages(_\w+)?\//.test(path)

interface Packed { changed: number, plain: Buffer, gzipped?: Buffer }

/** Serves the files in `folder`. `addition` goes into the head of the client's page. */
export function clientIn(folder: string, addition = '') {
  const root = resolve(folder)
  const packed = new Map<string, Packed>()

  async function pack(path: string): Promise<Packed | undefined> {
    const file = join(root, normalize(path))
    if (!file.startsWith(root + sep)) return undefined
    const found = await stat(file).catch(() => undefined)
    if (!found?.isFile()) return undefined
    const known = packed.get(file)
    if (known?.changed === found.mtimeMs) return known
    const text = await readFile(file)
    const plain = path === '/index.html' ? Buffer.from(text.toString().replace('</head>', `${addition}</head>`)) : text
    const fresh = { changed: found.mtimeMs, plain, gzipped: compressible.test(typeOf(file)) ? await promisify(gzip)(plain) : undefined }
    packed.set(file, fresh)
    return fresh
  }

  return async (path: string, request: IncomingMessage, response: ServerResponse) => {
    const name = isPage(path) ? '/index.html' : path
    const file = await pack(name)
    if (!file) {
      const text = name === '/index.html' ? `There is no client in ${root}; "npm run build" makes it.` : 'Not found'
      return response.writeHead(404, { 'content-type': 'text/plain; charset=utf-8' }).end(text)
    }
    const gzipped = /\bgzip\b/.test(String(request.headers['accept-encoding'])) ? file.gzipped : undefined
    response.writeHead(200, {
      'content-type': typeOf(name),
      'content-length': (gzipped ?? file.plain).length,
      'cache-control': lasting.test(name) ? 'public, max-age=31536000, immutable' : 'no-cache',
      vary: 'accept-encoding',
      ...gzipped && { 'content-encoding': 'gzip' },
    })
    response.end(request.method === 'HEAD' ? undefined : gzipped ?? file.plain)
  }
}

const typeOf = (file: string) => types[extname(file)] ?? 'application/octet-stream'
