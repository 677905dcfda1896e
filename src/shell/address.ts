/** Page addresses: a route and its query, the query decoded exactly once. */
interface PageAddress {
  route: string
  query: Record<string, string>
}

export function parseAddress(url: string): PageAddress {
  const [path = '', ...rest] = url.split('#', 1)[0]!.split('?')
  const query: Record<string, string> = {}
  for (const pair of rest.join('?').split('&')) {
    if (!pair) continue
    const at = pair.indexOf('=')
    query[decoded(at < 0 ? pair : pair.slice(0, at))] = at < 0 ? '' : decoded(pair.slice(at + 1))
  }
  return { route: path.replace(/^\/+|\/+$/g, ''), query }
}

export function formatAddress({ route, query }: PageAddress): string {
  const pairs = Object.entries(query).map(([key, value]) => `${encodeURIComponent(key)}=${encodeURIComponent(value)}`)
  return `/${route}${pairs.length ? `?${pairs.join('&')}` : ''}`
}

/** A stray "%" is a character like any other. */
export function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}
