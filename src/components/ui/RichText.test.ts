// @vitest-environment happy-dom
import { h, nextTick, render } from 'vue'
import { expect, test } from 'vitest'
import RichText from './RichText.vue'

test('a picture that takes the place of one that had to be told which page asks is asked for without that', async () => {
  const box = document.createElement('div')
  const draw = (name: string) => render(h(RichText, { html: `<p><img src="https://pictures.example/${name}.jpg"></p>` }), box)
  draw('old')
  box.querySelector('img')!.setAttribute('referrerpolicy', 'origin')
  draw('new')
  await nextTick()
  const [picture, ...others] = box.querySelectorAll('img')
  expect(picture!.src).toContain('new')
  expect(picture!.getAttribute('referrerpolicy')).toBe('no-referrer')
  expect(others).toEqual([])
})
