// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import DiyIcon from './DiyIcon.vue'

const style = { fontSize: 80, iconColor: ['#ff0000'], iconColorDeg: 0, iconBgColor: [], iconBgColorDeg: 0, iconBgImg: '', bgRadius: 0 }
const glyph = (icon: string, value?: typeof style) => mount(DiyIcon, { props: { icon, value } }).find<HTMLElement>('.js-icon')

test('several colours fill the glyph as a gradient', () => {
  const { element } = glyph('icondiy icon-system-home-line', { ...style, iconColor: ['#ff0000', '#00ff00'], iconColorDeg: 45 })
  expect(element.className).toBe('js-icon icondiy icon-system-home-line gradient')
  expect(element.style.cssText).toContain('linear-gradient(45deg, #ff0000, #00ff00)')
  expect(element.style.maskImage).toBe('url("/glyphs/home-line.svg")')
})

test.each(['', 'icondiy', 'icon-system-', 'icon-system-a.svg");x:url("', 'icon-system-../../api/x'])('for the class names "%s" no glyph is drawn', icon => {
  expect(glyph(icon, style).exists()).toBe(false)
})

test('a style without its colour lists still draws the glyph', () => {
  expect(glyph('icondiy icon-system-chat-3-line', { iconColor: ['#ff0000'] } as typeof style).exists()).toBe(true)
})
