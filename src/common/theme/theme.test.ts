import { expect, test } from 'vitest'
import { styleVariables } from './theme'
import { defaultTheme, themeTable } from './themes'

test('a theme becomes style variables, its groups laid flat, with five light tones', () => {
  const text = styleVariables(defaultTheme, '56px')
  expect(text).toMatch(/^--base-color:#F4391c;--base-help-color:#F7B500;--name:default;--main-color:#F4391c;--aux-color:#F7B500;--bg-color:#FF4646;/)
  expect(text).toContain('--goods-btn-color:#FF4646;')
  expect(text.split('--base-color-light-').slice(1)).toEqual(['9:#feebe8;', '8:#fdd7d2;', '7:#fcc4bb;', '6:#fbb0a4;', '5:#fa9c8e;'])
})

test('a measured navigation tells its height', () => {
  expect(styleVariables(themeTable.black!, '50px')).toMatch(/^--base-color:#222222;--base-help-color:#FFFFFF;--tab-bar-height:50px;--name:/)
})
