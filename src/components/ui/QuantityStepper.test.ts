// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { scriptShop } from '@/testing/scriptedShop'
import QuantityStepper from './QuantityStepper.vue'

let toasts: string[]

beforeEach(() => {
  toasts = scriptShop().toasts
})

function open(props: InstanceType<typeof QuantityStepper>['$props']) {
  const stepper = mount(QuantityStepper, { props })
  const [minus, plus] = stepper.findAll('button')
  const heard = (event: 'change' | 'limit') => (stepper.emitted(event) ?? []).map(([value]) => value)
  const type = async (text: string) => {
    await stepper.get('input').setValue(text)
    await stepper.get('input').trigger('blur')
    return stepper.get('input').element.value
  }
  return { stepper, minus: minus!, plus: plus!, heard, type }
}

test('taps change the quantity in whole steps and stop at the bounds', async () => {
  const { minus, heard } = open({ value: '0.3', step: 0.1, min: 0 })
  for (let tap = 0; tap < 4; tap++) await minus.trigger('click')
  expect(heard('change')).toEqual([0.2, 0.1, 0])
  expect(heard('limit')).toEqual([{ value: 0, type: 'minus' }])
})

test('a new value from the owner is emitted once, the first value never', async () => {
  const { stepper, plus, heard } = open({ value: 5, min: 1, max: 5 })
  await plus.trigger('click')
  expect([heard('change'), heard('limit')]).toEqual([[], [{ value: 5, type: 'plus' }]])
  await stepper.setProps({ value: 3 })
  expect(heard('change')).toEqual([3])
})

test.each([
  ['9', { min: 1, max: 5 }, '5', '商品库存不足'],
  ['0', { min: 1, max: 5 }, '1', '商品最少购买1件'],
  ['', { min: 2, max: 5 }, '2', '商品最少购买2件'],
  ['many', { min: 2, max: 5 }, '2', undefined],
  ['2.5', { min: 1, max: 5 }, '2', undefined],
  ['', { min: 0, max: 0 }, '0', undefined],
  ['', { min: 0, max: 5 }, '1', undefined],
])('"%s" typed within %j becomes %s', async (typed, bounds, becomes, toast) => {
  const { type } = open({ value: 0, ...bounds })
  expect(await type(typed)).toBe(becomes)
  expect(toasts).toEqual(toast ? [toast] : [])
})

test('a field that its owner keeps up to date can be emptied', async () => {
  const { stepper } = open({ value: 12 })
  await stepper.get('input').setValue('')
  await stepper.setProps({ value: '' })
  expect(stepper.get('input').element.value).toBe('')
})

test.each([['999', 5], ['3', 3]])('a typed %s becomes the number %i, within the bounds, before the tap that ends the typing takes effect', (typed, number) => {
  const { stepper, heard } = open({ value: 1, max: 5 })
  const input = stepper.get('input').element
  input.value = typed
  input.dispatchEvent(new Event('input'))
  input.dispatchEvent(new Event('blur'))
  input.dispatchEvent(new Event('blur'))
  expect(heard('change')).toEqual([typed, number])
})

test('a change that the shop refuses is undone without another event, unless the member has changed the quantity again', async () => {
  const { stepper, plus } = open({ value: 1 })
  const shown = () => stepper.get('input').element.value
  const refuse = async (at: number) => {
    stepper.emitted<[number, () => void]>('change')![at]![1]()
    await stepper.vm.$nextTick()
  }
  await plus.trigger('click')
  await plus.trigger('click')
  await refuse(0)
  expect(shown()).toBe('3')
  await refuse(1)
  expect([shown(), stepper.emitted('change')!.length]).toEqual(['1', 2])
})
