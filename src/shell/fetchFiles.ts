/** Loads parts of the built client's code: `scripts/fileLoader.ts` puts this in place of Vite's own loader. */

/** Files that are there or on their way, by address. The first ones come with the page. */
const asked = new Map<string, Promise<unknown>>()
for (const file of document.querySelectorAll('[rel=stylesheet], [type=module]')) {
  asked.set((file.getAttribute('href') ?? file.getAttribute('src'))!, Promise.resolve())
}
const failed = new Set<string>()

function fetchFile(file: string): Promise<unknown> {
  const address = import.meta.env.BASE_URL + file
  const known = asked.get(address)
  if (known) return known
  // An iPhone doesn't fetch a failed script by a link again. It only repeats the failure.
  const arrival = failed.has(address) && !isStyle(file)
    ? fetch(address).then(({ ok }) => ok || Promise.reject(new Error(missing(file))))
    : fetchByLink(file, { href: address, crossOrigin: '', ...isStyle(file) ? { rel: 'stylesheet' } : { rel: 'preload', as: 'script' } })
  asked.set(address, arrival)
  arrival.catch(() => {
    failed.add(address)
    asked.delete(address)
  })
  return arrival
}

const isStyle = (file: string) => file.endsWith('.css')
const missing = (file: string) => `${file} didn't come`

const fetchByLink = (file: string, attributes: Partial<HTMLLinkElement>) => new Promise((resolve, reject) => {
  const element = Object.assign(document.createElement('link'), attributes)
  element.onload = resolve
  element.onerror = () => {
    element.remove()
    reject(new Error(missing(file)))
  }
  document.head.append(element)
})

/**
 * Imports a module once all its files have arrived, since an iPhone may never retry a failed import. The first page doesn't wait for
 * that, as it would open later: if its import fails, nothing is lost by loading the client anew.
 */
export async function __vitePreload<Module>(load: () => Promise<Module>, files: string[] = []): Promise<Module> {
  const isFirst = !document.querySelector('[data-page]')
  const arrivals = files.map(fetchFile)
  await Promise.all(arrivals.filter((_, at) => !isFirst || isStyle(files[at]!)))
  return load()
}
