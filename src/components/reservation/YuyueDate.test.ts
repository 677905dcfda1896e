// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { scriptShop } from '@/testing/scriptedShop'
import YuyueDate from './YuyueDate.vue'

let toasts: string[]
beforeEach(() => {
  vi.useFakeTimers({ now: new Date('2026-12-30T09:30:00') })
  toasts = scriptShop().toasts
})
afterEach(() => void vi.useRealTimers())

function open(props: InstanceType<typeof YuyueDate>['$props'] = {}) {
  const picker = mount(YuyueDate, { props, global: { stubs: { MomentPicker: true } } })
  const tap = (text: string) => picker.findAll('button').find(button => button.text().startsWith(text))!.trigger('click')
  return { picker, tap, last: () => picker.emitted('change')!.at(-1)![0] }
}

test('the first free slot is chosen; a tapped slot stays chosen under other rules as long as it is free', async () => {
  const { picker, tap, last } = open()
  expect(last()).toEqual({ date: '2026-12-30', time: '10:00' })
  await tap('明天')
  await tap('14:00')
  await picker.setProps({ beginTime: '08:00', timeInterval: 0.5 })
  expect(last()).toEqual({ date: '2026-12-31', time: '14:00' })
  await picker.setProps({ endTime: '12:00' })
  expect(last()).toEqual({ date: '2026-12-31', time: '08:00' })
})

test('a closed weekday can\'t be chosen, and for a day without a free slot only the day is reported', async () => {
  const { picker, tap, last } = open({ disableWeek: ['周五'] })
  await tap('后天')
  expect([toasts, last()]).toEqual([['周五不可以预约'], { date: '2026-12-30', time: '10:00' }])
  await picker.setProps({ endTime: '09:00' })
  expect(last()).toEqual({ date: '2026-12-30', time: '' })
})

test('a slot that begins while the member looks is no longer chosen', async () => {
  const { last } = open()
  await vi.advanceTimersByTimeAsync(31 * 60_000)
  expect(last()).toEqual({ date: '2026-12-30', time: '11:00' })
})

test('several slots of several days are chosen as long as each is free; a second tap removes a slot', async () => {
  const { picker, tap, last } = open({ isMultiple: true })
  for (const text of ['12:00', '11:00', '明天', '09:00', '今天', '12:00']) await tap(text)
  expect(last()).toEqual(['12-30 11:00', '12-31 09:00'])
  await picker.setProps({ beginTime: '10:00' })
  expect(last()).toEqual(['12-30 11:00'])
})

test('a period is reported with its earlier end first, and never holds a taken slot', async () => {
  const { tap, last } = open({ isSection: true, appointTime: ['2026-12-30 15:00:00'] })
  await tap('13:00')
  expect(last()).toEqual({ beginTime: '', endTime: '' })
  await tap('11:00')
  expect(last()).toEqual({ beginTime: '12-30 11:00', endTime: '12-30 13:00' })
  for (const text of ['14:00', '16:00']) await tap(text)
  expect(last()).toEqual({ beginTime: '', endTime: '' })
})
