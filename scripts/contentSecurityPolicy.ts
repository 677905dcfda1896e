/** The served page allows no inline script but its own, and nothing from elsewhere but pictures, media, frames and the shop's own addresses. */
import { createHash } from 'node:crypto'
import type { Plugin, ResolvedConfig } from 'vite'

export function contentSecurityPolicy(): Plugin {
  let settings: ResolvedConfig['env']
  return {
    name: 'content-security-policy',
    apply: 'build',
    configResolved: ({ env }) => void (settings = env),
    // Last, when the page has all its scripts.
    transformIndexHtml: {
      order: 'post',
      handler: page => [{ tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content: rulesFor(page, settings).join('; ') }, injectTo: 'head-prepend' }],
    },
  }
}

function rulesFor(page: string, settings: ResolvedConfig['env']): string[] {
  const own = [...page.matchAll(/<script>(.*?)<\/script>/gs)].map(([, script]) => ` 'sha256-${createHash('sha256').update(script!).digest('base64')}'`)
  // The client asks the shop, connects to its sockets, and fetches pictures that members save. If the client comes from the shop's
  // own address, 'self' allows all of this. Only in older Safari 'self' allows no sockets: there the client polls.
  const { TAVRIN_BASE_URL: shop = '', TAVRIN_WEB_SOCKET: socket = '', TAVRIN_IMG_DOMAIN: pictures = '' } = settings as Record<string, string>
  const addresses = [shop, shop.replace(/^http/i, 'ws'), socket, pictures].filter(address => URL.canParse(address)).map(address => new URL(address).origin)
  return [
    "default-src 'self'",
    // The mp3 encoder for recordings is WebAssembly.
    `script-src 'self' 'wasm-unsafe-eval'${own.join('')}`,
    "style-src 'self'",
    // The shop's rich text has style attributes, and browsers apply this rule to them as soon as the text is parsed.
    "style-src-attr 'unsafe-inline'",
    'img-src * data: blob:',
    'media-src * data: blob:',
    ['connect-src \'self\' data: blob:', ...addresses].join(' '),
    'frame-src http: https:',
    "object-src 'none'",
    "base-uri 'none'",
    "form-action 'none'",
  ]
}
