/** The phone's key-value storage. Any value that JSON can hold; an absent key reads as the empty text. */

/** The kind of value under each key: `src/stored.ts` names them all. */
export interface Stored extends Record<never, never> {}

/** A key of that record, or one that is only known while the client runs. The latter may hold anything. */
type Known<Key extends string> = Key & (string extends Key ? string : keyof Stored)
type Kept<Key extends string> = Key extends keyof Stored ? Stored[Key] : unknown

let storedKey = (key: string) => key

/** From now on every key is stored under the name that `map` gives it. */
export function mapStorageKeys(map: (key: string) => string): void {
  storedKey = map
}

/** Values that the phone refuses to store, because it is full or lets pages store nothing. They are kept until the client ends. */
const refused = new Map<string, string>()

export function getStorage<Key extends keyof Stored>(key: Key): Stored[Key] | ''
export function getStorage<Value = unknown>(key: string): Value | ''
export function getStorage(key: string): unknown {
  const name = storedKey(key)
  const text = refused.get(name) ?? permitted(() => localStorage.getItem(name))
  if (text === null || text === undefined) return ''
  try {
    return JSON.parse(text)
  } catch {
    return text
  }
}

/** Null or undefined as a value removes the key. */
export function setStorage<Key extends string>(key: Known<Key>, value: Kept<Key> | null | undefined): void {
  if (value === null || value === undefined) return removeStorage(key)
  const name = storedKey(key)
  const text = JSON.stringify(value)
  refused.delete(name)
  if (permitted(() => (localStorage.setItem(name, text), true))) return
  // The next start is better off with nothing than with the former value.
  removeStorage(key)
  refused.set(name, text)
}

export function removeStorage<Key extends string>(key: Known<Key>): void {
  const name = storedKey(key)
  refused.delete(name)
  permitted(() => localStorage.removeItem(name))
}

/**
 * Calls `listener` when another tab of the browser has changed one of these keys. Calls it also when a step back has restored the
 * client, which hears of no changes while the browser shows another site.
 */
export function onStoredElsewhere(keys: string[], listener: () => void): void {
  window.addEventListener('storage', ({ key }) => {
    if (keys.some(known => storedKey(known) === key)) listener()
  })
  window.addEventListener('pageshow', ({ persisted }) => persisted && listener())
}

function permitted<Result>(use: () => Result): Result | undefined {
  try {
    return use()
  } catch {
    return undefined
  }
}
