// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import DiyOwnHtml from './DiyOwnHtml.vue'

test('HTML of the shop keeps its quoted styles and none of its scripts', () => {
  const diyHtml = '<p style=&quot;color: red&quot; onclick=&quot;alert(1)&quot;>特惠<script>alert(1)</script></p>'
  const view = mount(DiyOwnHtml, { props: { value: { componentName: 'RubikCube', mode: 'custom-rubik-cube', diyHtml } } })
  expect(view.get('p').attributes()).toMatchObject({ style: 'color: red;' })
  expect(view.html()).not.toContain('alert')
})
