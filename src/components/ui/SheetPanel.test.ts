// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test } from 'vitest'
import SheetPanel from './SheetPanel.vue'

test.each([['', true], ['确定', false]])('with the button "%s" a tap on the panel\'s head closes it: %s', async (confirmText, closes) => {
  const panel = mount(SheetPanel, { props: { title: '积分说明', confirmText }, global: { stubs: { teleport: true } } })
  panel.vm.open()
  await panel.vm.$nextTick()
  await panel.get('h2').trigger('click')
  expect(panel.emitted('dismiss')?.length ?? 0).toBe(Number(closes))
})
