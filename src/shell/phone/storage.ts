/** The phone's key-value storage. Any value that JSON can hold; an absent key reads as the empty text. */

let storedKey = (key: string) => key

/** From now on every key is stored under the name that `map` gives it. */
export function mapStorageKeys(map: (key: string) => string): void {
  storedKey = map
}

/** What the phone refuses to store, because it is full or lets pages store nothing. It lives until the client ends. */
const refused = new Map<string, string>()

export function getStorage<Value = unknown>(key: string): Value | '' {
  const name = storedKey(key)
  const text = refused.get(name) ?? permitted(() => localStorage.getItem(name))
  if (text === null || text === undefined) return ''
  try {
    return JSON.parse(text) as Value
  } catch {
    return text as Value
  }
}

/** Null or undefined as a value removes the key. */
export function setStorage(key: string, value: unknown): void {
  if (value === null || value === undefined) return removeStorage(key)
  const name = storedKey(key)
  const text = JSON.stringify(value)
  refused.delete(name)
  if (permitted(() => (localStorage.setItem(name, text), true))) return
  // The next start is better off with nothing than with the former value.
  removeStorage(key)
  refused.set(name, text)
}

export function removeStorage(key: string): void {
  const name = storedKey(key)
  refused.delete(name)
  permitted(() => localStorage.removeItem(name))
}

/** Tells when another tab of the browser has changed one of these. */
export function onStoredElsewhere(keys: string[], listener: () => void): void {
  window.addEventListener('storage', ({ key }) => {
    if (keys.some(known => storedKey(known) === key)) listener()
  })
}

function permitted<Result>(use: () => Result): Result | undefined {
  try {
    return use()
  } catch {
    return undefined
  }
}
