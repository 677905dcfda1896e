import { pageOrigin } from '@/shell/phone/system'

/**
 * What a page in a frame may do: run and be filled in, but never take the client's place. A page from the client's own address
 * gets no storage either, since the login lies there. Pages from elsewhere need theirs: without it browsers run none of their
 * modules, and let them ask their server nothing. If such a page leads on to one at the client's address, that one is harmless,
 * too: the web server sends it with the header `Content-Security-Policy: sandbox`.
 */
export function frameRights(address: string): string {
  const rights = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox'
  return new URL(address).origin === pageOrigin() ? rights : `${rights} allow-same-origin`
}
