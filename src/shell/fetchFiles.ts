/** How the built client loads a part of its code: `scripts/fileLoader.ts` puts this in place of Vite's own way. */

/** Files that are there or on their way, by address. The first ones come with the page. */
const asked = new Map<string, Promise<unknown>>()
for (const link of document.querySelectorAll('[rel=stylesheet], [rel=modulepreload]')) asked.set(link.getAttribute('href')!, Promise.resolve())
const failed = new Set<string>()

function fetchFile(file: string): Promise<unknown> {
  const address = import.meta.env.BASE_URL + file
  const known = asked.get(address)
  if (known) return known
  // Asked by a link again, an iPhone only repeats that a script has failed.
  const arrival = failed.has(address) && !isStyle(file)
    ? fetch(address).then(({ ok }) => ok || Promise.reject(new Error(missing(file))))
    : link(file, { href: address, crossOrigin: '', ...isStyle(file) ? { rel: 'stylesheet' } : { rel: 'preload', as: 'script' } })
  asked.set(address, arrival)
  arrival.catch(() => {
    failed.add(address)
    asked.delete(address)
  })
  return arrival
}

const isStyle = (file: string) => file.endsWith('.css')
const missing = (file: string) => `${file} didn't come`

const link = (file: string, attributes: Partial<HTMLLinkElement>) => new Promise((resolve, reject) => {
  const element = Object.assign(document.createElement('link'), attributes)
  element.onload = resolve
  element.onerror = () => {
    element.remove()
    reject(new Error(missing(file)))
  }
  document.head.append(element)
})

/**
 * An iPhone may never again import a module that has once failed to come. So all its files are there before it is imported. The first page
 * would come later by that, and there nothing is lost when the client is loaded anew.
 */
export async function __vitePreload<Module>(load: () => Promise<Module>, files: string[] = []): Promise<Module> {
  const isFirst = !document.querySelector('[data-page]')
  const arrivals = files.map(fetchFile)
  await Promise.all(arrivals.filter((_, at) => !isFirst || isStyle(files[at]!)))
  return load()
}
