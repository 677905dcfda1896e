// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { scriptShop } from '@/testing/scriptedShop'
import QxForm from './QxForm.vue'

test('a member is led to the refused field, which stays marked until they focus it', async () => {
  const { toasts } = scriptShop()
  const text = (title: string, val: string) => ({ controller: 'Text' as const, name: '', val, value: { title, required: 1 } })
  const form = mount(QxForm, { props: { data: [text('游戏名', '王者'), text('区服', '')], customAttr: {} }, attachTo: document.body })
  const [, row] = form.findAll('.form-row')
  row!.element.scrollIntoView = vi.fn()
  const input = row!.get('input')

  expect(form.vm.verify()).toBe(false)
  expect(toasts).toEqual(['请输入区服'])
  expect(row!.element.scrollIntoView).toHaveBeenCalled()
  expect([document.activeElement, input.attributes('aria-invalid'), row!.attributes()]).toEqual([input.element, 'true', expect.objectContaining({ 'data-refused': '' })])
  await input.setValue('一区')
  expect([input.attributes('aria-invalid'), row!.attributes('data-refused')]).toEqual([undefined, undefined])
})
