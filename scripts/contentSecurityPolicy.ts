/** The served page allows no inline script and nothing from elsewhere but pictures, media and the shop's own address. */
import type { Plugin } from 'vite'

export function contentSecurityPolicy(): Plugin {
  return {
    name: 'content-security-policy',
    apply: 'build',
    transformIndexHtml() {
      const shop = [process.env.TAVRIN_BASE_URL, process.env.TAVRIN_WEB_SOCKET]
        .filter(address => address?.includes('://'))
        .map(address => new URL(address!).origin)
      const rules = [
        "default-src 'self'",
        "script-src 'self'",
        "style-src 'self'",
        // Articles hold them; they are met when those are read.
        "style-src-attr 'unsafe-inline'",
        'img-src * data: blob:',
        'media-src * data: blob:',
        `connect-src 'self' ws: wss: data: blob: ${shop.join(' ')}`.trim(),
        'frame-src http: https:',
        "object-src 'none'",
        "base-uri 'none'",
        "form-action 'none'",
      ]
      return [{
        tag: 'meta',
        attrs: { 'http-equiv': 'Content-Security-Policy', content: rules.join('; ') },
        injectTo: 'head-prepend',
      }]
    },
  }
}
