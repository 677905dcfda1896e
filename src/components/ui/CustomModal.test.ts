// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import CustomModal from './CustomModal.vue'

const show = (props: object) => placeOnPage(CustomModal, {
  props: { visible: true, content: '确定退出吗？', ...props },
  global: { stubs: { teleport: true, transition: true } },
}).view

test.each([
  ['confirm button', '.custom-modal-confirm', {}, ['confirm', 'close']],
  ['cancel button', 'button:first-child', {}, ['cancel', 'close']],
  ['only button', 'button:first-child', { showCancel: false }, ['confirm', 'close']],
  ['mask', '.custom-modal-mask', {}, ['close']],
  ['mask that keeps it open', '.custom-modal-mask', { maskCloseable: false }, []],
  ['panel', 'section', {}, []],
])('a tap on the %s leaves it to the page to close the dialog', async (_, place, props, events) => {
  const modal = show(props)
  await modal.get(place).trigger('click')
  expect(Object.keys(modal.emitted()).filter(event => event !== 'click')).toEqual(events)
  expect(modal.find('section').exists()).toBe(true)
})
