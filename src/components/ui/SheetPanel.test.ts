// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import SheetPanel from './SheetPanel.vue'

test.each([
  ['', false, true],
  ['确定', false, false],
  ['确定', true, true],
])('with the words "%s" on its button and headCloses %s, a panel closes after a tap on its head: %s', async (confirmText, headCloses, closes) => {
  const panel = mount(SheetPanel, { props: { title: '积分说明', confirmText, headCloses }, global: { stubs: { teleport: true } } })
  panel.vm.open()
  await panel.vm.$nextTick()
  await panel.get('h2').trigger('click')
  expect(panel.emitted('dismiss')?.length ?? 0).toBe(Number(closes))
  panel.unmount()
})
