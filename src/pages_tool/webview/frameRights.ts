import { pageOrigin } from '@/shell/phone/system'

/**
 * The rights of a page in a frame. It may run scripts and forms, but never replace the client. A page from the client's own address gets no storage,
 * since the login is kept there. Pages from elsewhere need their storage: without it browsers run none of their modules, and block their requests to
 * their own server. If such a page leads on to a page at the client's address, that page is harmless, too: the web server sends it with the header
 * `Content-Security-Policy: sandbox`.
 */
export function frameRights(address: string): string {
  const rights = 'allow-scripts allow-forms allow-popups allow-popups-to-escape-sandbox'
  return new URL(address).origin === pageOrigin() ? rights : `${rights} allow-same-origin`
}
