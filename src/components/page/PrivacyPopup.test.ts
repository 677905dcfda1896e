// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import PrivacyPopup from './PrivacyPopup.vue'

const show = () => placeOnPage(PrivacyPopup, { global: { stubs: { teleport: true, transition: true } } }).view

test('if the platform has no terms, the member agrees without being asked', async () => {
  const popup = show()
  await popup.vm.proactive()
  expect(popup.emitted('agree')).toHaveLength(1)
  expect(popup.find('section').exists()).toBe(false)
})

test.each([
  ['agree', '同意并继续', { event: 'agree', buttonId: 'agree-btn' }],
  ['disagree', '不同意', { event: 'disagree' }],
] as const)('a member who taps "%s" answers all operations that wait', async (event, button, given) => {
  let ask = (_answer: (given: object) => void) => {}
  const showModal = vi.fn(async () => ({ confirm: true }))
  globalThis.shellScript = {
    showModal,
    getPrivacySetting: async () => ({ needAuthorization: true, privacyContractName: '塔汶隐私条款' }),
    onNeedPrivacyAuthorization: (listener: typeof ask) => {
      ask = listener
      return () => {}
    },
  }
  const popup = show()
  const waiting = [vi.fn(), vi.fn()]
  waiting.forEach(answer => ask(answer))
  await flushPromises()
  expect(popup.text()).toContain('塔汶隐私条款')
  await popup.findAll('button').find(({ element }) => element.textContent?.trim() === button)!.trigger('click')
  await flushPromises()
  for (const answer of waiting) expect(answer.mock.calls).toEqual([[given]])
  expect(popup.emitted(event)).toHaveLength(1)
  expect(showModal).toHaveBeenCalledTimes(Number(event === 'disagree'))
  expect(popup.find('section').exists()).toBe(false)
})
