import { expect, test, vi } from 'vitest'
import { getStorage, removeStorage, setStorage } from './storage'

const refuse = () => { throw new DOMException('refused') }

test.each([
  ['is full', ['setItem']],
  ['lets pages store nothing', ['getItem', 'setItem', 'removeItem']],
] as const)('a phone that %s still keeps values until the client ends', (_, refused) => {
  setStorage('token', 'of an earlier login')
  for (const operation of refused) vi.spyOn(localStorage, operation).mockImplementation(refuse)
  setStorage('token', 'new')
  expect(getStorage('token')).toBe('new')
  removeStorage('token')
  expect(getStorage('token')).toBe('')

  setStorage('token', 'refused')
  vi.restoreAllMocks()
  setStorage('token', 'stored')
  expect([getStorage('token'), localStorage.getItem('token')]).toEqual(['stored', '"stored"'])
})
