import { expect, test } from 'vitest'
import { createDialog, PAGE_SIZE, type Said } from './dialog'

/** Capital letters are the member's. */
const said = (words: string): Said[] => [...words].map(content => ({ mine: content < 'a', kind: 0, content }))
const newest = (words: string) => said(words.slice(-PAGE_SIZE))

function begin(words: string) {
  const dialog = createDialog()
  dialog.takeNewest(newest(words))
  const shown = () => dialog.messages.value.map(({ content, state }) => state ? `(${content})` : content).join('')
  return { ...dialog, shown, write: (content: string) => dialog.add({ mine: true, kind: 0, content }, 'sending') }
}

test.each([
  ['nothing', '', '', ''],
  ['the first words', '', 'a', 'a'],
  ['an equal one', 'aBb', 'aBbb', 'aBbb'],
  ['several on a full page', 'abcdefghijklmno', 'abcdefghijklmnoXyz', 'abcdefghijklmnoXyz'],
  ['more than a page', 'ab', 'abcdefghijklmnopqrstuv', 'hijklmnopqrstuv'],
])('takes what is new: %s', (_, before, after, shown) => {
  const dialog = begin(before)
  dialog.takeNewest(newest(after))
  expect(dialog.shown()).toBe(shown)
})

test('older pages go on where the list begins, however much has been said since', () => {
  const all = 'abcdefghijklmnopqrstuvwxyzabcdefghij'
  const dialog = begin(all)
  dialog.takeNewest(newest(`${all}!?.`))
  const page = (number: number) => said(`${all}!?.`.slice(Math.max(0, all.length + 3 - number * PAGE_SIZE), all.length + 3 - (number - 1) * PAGE_SIZE))
  while (dialog.messages.value.length < all.length + 3) dialog.takeOlder(page(dialog.olderPage()))
  expect(dialog.shown()).toBe(`${all}!?.`)
})

test('a sent message keeps its line once the history shows it, and stands behind earlier messages', () => {
  const dialog = begin('ab')
  const [lost, refused, sent] = ['L', 'R', 'S'].map(dialog.write)
  dialog.mark(lost!, 'lost')
  dialog.mark(refused!, 'unsent')
  dialog.mark(sent!, 'sent')
  dialog.takeNewest(said('abc'))
  expect(dialog.shown()).toBe('ab(L)(R)c(S)')
  // The shop has tidied up the accepted text.
  dialog.takeNewest(said('abcLT'))
  expect(dialog.shown()).toBe('ab(R)cLT')
  expect(dialog.messages.value.slice(-2).map(({ key }) => key)).toEqual([lost!.key, sent!.key])
  expect([lost, refused].map(copy => dialog.isOpen(copy!))).toEqual([false, true])
})
