/** The phone's key-value storage. Any value that JSON can hold; an absent key reads as the empty text. */
import { ShellFailure } from './failure'

let storedKey = (key: string) => key

/** A browser that lets pages store nothing still serves until the client ends. */
const storage: Pick<Storage, 'getItem' | 'setItem' | 'removeItem'> = permitted() ?? memory()

function permitted(): Storage | undefined {
  try {
    return localStorage
  } catch {
    return undefined
  }
}

function memory() {
  const values = new Map<string, string>()
  return {
    getItem: (key: string) => values.get(key) ?? null,
    setItem: (key: string, value: string) => void values.set(key, value),
    removeItem: (key: string) => void values.delete(key),
  }
}

/** From now on every key is stored under the name that `map` gives it. */
export function mapStorageKeys(map: (key: string) => string): void {
  storedKey = map
}

export function getStorage<Value = unknown>(key: string): Value | '' {
  const text = attempt('getStorage', () => storage.getItem(storedKey(key)))
  if (text === null) return ''
  try {
    return JSON.parse(text) as Value
  } catch {
    return text as Value
  }
}

export function setStorage(key: string, value: unknown): void {
  attempt('setStorage', () => storage.setItem(storedKey(key), JSON.stringify(value ?? '')))
}

export function removeStorage(key: string): void {
  attempt('removeStorage', () => storage.removeItem(storedKey(key)))
}

export const getStorageAsync = async <Value = unknown>(key: string) => getStorage<Value>(key)
export const setStorageAsync = async (key: string, value: unknown) => setStorage(key, value)
export const removeStorageAsync = async (key: string) => removeStorage(key)

function attempt<Result>(operation: string, run: () => Result): Result {
  try {
    return run()
  } catch (cause) {
    throw new ShellFailure(`${operation}:fail`, { cause })
  }
}
