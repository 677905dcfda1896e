// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { beforeAll, expect, test } from 'vitest'
import { h, shallowRef } from 'vue'
import { renewTranslations } from './translation'

beforeAll(renewTranslations)

const settled = () => new Promise(resolve => setTimeout(resolve))

/** Does what a browser does that translates the page: each text gives way to an element. */
async function translate(page: Element): Promise<void> {
  for (const text of [...page.childNodes]) {
    if (!(text instanceof Text) || !text.data) continue
    const translation = document.createElement('font')
    translation.textContent = text.data.toUpperCase()
    text.replaceWith(translation)
  }
  await settled()
}

/** A translated page that reads "ABC". Each word is a text beside the others. */
async function translated() {
  const shop = shallowRef({ order: '123', words: 'abc' })
  const Word = { props: ['nth'], setup: ({ nth }: { nth: string }) => () => [shop.value.words[Number(nth) - 1]] }
  const { element } = mount(() => h('p', [...shop.value.order].map(nth => h(Word, { key: nth, nth }))), { attachTo: document.body })
  await translate(element)
  expect(element.textContent).toBe('ABC')
  return { shop, element }
}

test.each([
  ['changes', '123', 'adc', 'AdC'],
  ['goes', '13', 'a-c', 'AC'],
  ['moves', '312', 'abc', 'cAB'],
  ['moves and changes at once', '312', 'abd', 'dAB'],
  ['gets a new one before it', '1423', 'abcd', 'AdBC'],
])('a translated text that %s is read as it is now, and translated again', async (_, order, words, shown) => {
  const { shop, element } = await translated()
  shop.value = { order, words }
  await settled()
  expect(element.textContent).toBe(shown)
  await translate(element)
  expect(element.textContent).toBe(shown.toUpperCase())
})

test('a page that is translated into another language shows each text once', async () => {
  const { shop, element } = await translated()
  for (const translation of element.querySelectorAll('font')) translation.replaceWith(translation.cloneNode(true))
  await settled()
  expect(element.textContent).toBe('ABC')
  shop.value = { order: '123', words: 'adc' }
  await settled()
  expect(element.textContent).toBe('AdC')
})
