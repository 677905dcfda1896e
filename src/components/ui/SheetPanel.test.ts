// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import SheetPanel from './SheetPanel.vue'

test.each([['', true], ['确定', false]])('with the words "%s" on its button, a panel closes after a tap on its head: %s', async (confirmText, closes) => {
  const panel = mount(SheetPanel, { props: { title: '积分说明', confirmText }, global: { stubs: { teleport: true } } })
  panel.vm.open()
  await panel.vm.$nextTick()
  await panel.get('h2').trigger('click')
  expect(panel.emitted('dismiss')?.length ?? 0).toBe(Number(closes))
})
