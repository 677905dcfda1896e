// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import DatePicker from 'vant/es/date-picker'
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import MomentPicker from './MomentPicker.vue'

test.each([
  ['turning the year to a day after the last one leads to the first of January', '2026-12-24', ['2027', '12', '24'], '2027-01-01'],
  ['turning the year to a day that can be picked keeps month and day', '2026-02-24', ['2027', '02', '24'], '2027-02-24'],
])('%s', async (_, begin, turned, picked) => {
  const range: [Date, Date] = [new Date(2026, 1, 1), new Date(2027, 2, 24)]
  const { view } = placeOnPage(MomentPicker, { props: { kind: 'date', title: '指定日期', begin, range } })
  await view.get('button').trigger('click')
  const wheels = view.getComponent(DatePicker)
  wheels.vm.$emit('update:modelValue', turned)
  await flushPromises()
  await wheels.get('.van-picker__confirm').trigger('click')
  expect(view.emitted('pick')).toEqual([[picked]])
})
