// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import PopupPanel from './PopupPanel.vue'

test('the panel calls the given function once, at the next close, and stays present until it has moved away', async () => {
  const states: boolean[] = []
  const closed = vi.fn()
  const panel = mount(PopupPanel, { props: { onChange: ({ show }) => states.push(show, panel.vm.showPopup) }, slots: { default: '<b/>' } })
  panel.vm.open(closed)
  panel.vm.close()
  panel.vm.close()
  panel.vm.open()
  panel.vm.close()
  expect(states).toEqual([true, true, false, true, true, true, false, true])
  expect(closed).toHaveBeenCalledOnce()
})

test.each([[true, false], [false, true]])('with `maskClick` set to %s, the panel stays open after a tap on the mask: %s', async (maskClick, stays) => {
  const page = vi.fn()
  const panel = mount({ components: { PopupPanel }, setup: () => ({ maskClick, page }), template: `
    <div @click="page"><PopupPanel ref="panel" :mask-click="maskClick"><b>goods</b></PopupPanel></div>` }, { global: { stubs: { teleport: true } } })
  const popup = panel.getComponent(PopupPanel)
  ;(popup.vm as unknown as { open(): void }).open()
  await panel.vm.$nextTick()
  await panel.get('b').trigger('click')
  expect([panel.find('b').exists(), page.mock.calls.length]).toEqual([true, 0])
  await panel.get('.popup-mask').trigger('click')
  expect(panel.find('b').exists()).toBe(stays)
})
