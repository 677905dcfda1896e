/** Addresses and routes that come from outside: the shop's settings, articles, links. */
import { openOutside } from '@/shell/phone/device'
import { normalizePageRoute, rewriteLegacyTabUrl } from './navigation'
import { pageStyle } from './pageTable'

/** A web address in its normal form; undefined for everything else, and for one that hides its host behind a login. */
export function outsideAddress(text: unknown): string | undefined {
  try {
    const { protocol, username, password, href } = new URL(typeof text === 'string' ? text : '')
    return /^https?:$/.test(protocol) && !username && !password ? href : undefined
  } catch {
    return undefined
  }
}

/** Opens a web address outside the client. The other site learns nothing of the present page. False when the text is no web address. */
export function visitOutside(text: unknown): boolean {
  const address = outsideAddress(text)
  if (address) openOutside(address).catch(() => {})
  return address !== undefined
}

/** A page's route at its present place, with its query; undefined when the client has no such page. */
export function knownRoute(text: unknown): string | undefined {
  if (typeof text !== 'string') return
  const url = rewriteLegacyTabUrl(text.trim())
  const route = normalizePageRoute(url)
  if (!/^\w/.test(route) || !pageStyle(route)) return
  const query = url.indexOf('?')
  return `/${route}${query < 0 ? '' : url.slice(query)}`
}
