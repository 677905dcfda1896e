/** Unit tests run without a browser; only its storage is always at hand. */
import { beforeEach } from 'vitest'

const stored = new Map<string, string>()

globalThis.localStorage = {
  getItem: (key: string) => stored.get(key) ?? null,
  setItem: (key: string, value: string) => void stored.set(key, String(value)),
  removeItem: (key: string) => void stored.delete(key),
  clear: () => stored.clear(),
  key: (index: number) => [...stored.keys()][index] ?? null,
  get length() { return stored.size },
}

beforeEach(() => {
  stored.clear()
  globalThis.shellScript = undefined
})
