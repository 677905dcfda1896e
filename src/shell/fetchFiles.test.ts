// @vitest-environment happy-dom
import { expect, test, vi } from 'vitest'
import { __vitePreload } from './fetchFiles'

test('a later page is imported only once all its files have arrived, and files that failed are fetched again', async () => {
  document.body.dataset.page = 'first'
  const links: HTMLLinkElement[] = []
  vi.spyOn(document.head, 'append').mockImplementation(link => void links.push(link as HTMLLinkElement))
  const replies = [502, 200]
  const fetching = vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response('', { status: replies.shift()! }))
  const load = vi.fn(async () => 'page')
  const open = () => __vitePreload(load, ['assets/page.js', 'assets/part.js', 'assets/page.css'])

  const first = open()
  expect(links.map(({ rel }) => rel)).toEqual(['preload', 'preload', 'stylesheet'])
  for (const [at, event] of ['error', 'load', 'error'].entries()) links[at]!.dispatchEvent(new Event(event))
  await expect(first).rejects.toThrow('assets/page.js didn\'t come')

  const second = open()
  expect(links).toHaveLength(4)
  links[3]!.dispatchEvent(new Event('load'))
  await expect(second).rejects.toThrow('assets/page.js didn\'t come')
  expect(load).not.toHaveBeenCalled()

  expect(await open()).toBe('page')
  expect(await open()).toBe('page')
  expect([links.length, fetching.mock.calls]).toEqual([4, [['/assets/page.js'], ['/assets/page.js']]])
})
