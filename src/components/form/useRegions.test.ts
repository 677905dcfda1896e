import { beforeEach, expect, test } from 'vitest'
import { effectScope, reactive } from 'vue'
import { scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import { useRegions, type RegionItem, type RegionPickerProps } from './useRegions'

/** The regions within each region. Ids show where a region lies: 2 is a province, 21 its first city, 213 the third district of that city. */
const children: Record<number, number[]> = {
  0: [1, 2], 1: [11, 12, 13], 2: [21, 22],
  11: [111], 12: [121, 122], 13: [131], 21: [211, 212, 213], 22: [221],
}
let shop: ScriptedShop
/** Promises that hold back the answer for a region, by its id. */
let held: Record<number, Promise<void>> = {}

const settled = () => new Promise(resolve => setTimeout(resolve))

async function pickerWith(given: RegionPickerProps = {}) {
  const props = reactive(given)
  const reports: number[][] = []
  const scope = effectScope()
  const picker = scope.run(() => useRegions(props, regions => reports.push(regions.map((region: RegionItem) => region.value))))!
  await settled()
  const confirm = () => {
    picker.handleValueChange(picker.multiIndex.value)
    return reports.at(-1)
  }
  return { ...picker, props, reports, scope, confirm }
}

beforeEach(() => {
  held = {}
  shop = scriptShop()
  shop.answers['/api/address/lists'] = async fields => {
    const pid = Number(fields.pid)
    await held[pid]
    return children[pid]!.map(id => ({ id, name: `r${id}`, level: String(id).length }))
  }
})

test('the columns start with the first province and follow each move', async () => {
  const picker = await pickerWith()
  expect(picker.multiArray.value).toEqual([['r1', 'r2'], ['r11', 'r12', 'r13'], ['r111']])
  expect(picker.reports).toEqual([])
  await picker.pickerViewColumnChange([0, 1, 1])
  expect(picker.confirm()).toEqual([1, 12, 122])
  await picker.pickerViewColumnChange([0, 2, 1])
  expect(picker.confirm()).toEqual([1, 13, 131])
  await picker.pickerViewColumnChange([1, 2, 5])
  expect(picker.confirm()).toEqual([2, 22, 221])
  await picker.pickerViewColumnChange([1])
  expect(picker.confirm()).toEqual([2, 21, 211])
})

test.each<[string, RegionPickerProps, number[][], number[]]>([
  ['ids', { defaultRegions: ['2', 21, '212'] }, [[2, 21, 212]], [2, 21, 212]],
  ['names', { defaultRegions: ['r2', 'r22', 'r221'], selectArr: '3' }, [[2, 22, 221]], [2, 22, 221]],
  ['two names', { defaultRegions: ['r2', 'r22'], selectArr: '2' }, [[2, 22]], [2, 22]],
  ['an unknown city', { defaultRegions: ['r2', 'elsewhere', 'r212'] }, [], [2, 21, 211]],
  ['an unknown province', { defaultRegions: [12, 121, 1] }, [], [1, 11, 111]],
])('the columns go to their defaults as far as these are found: %s', async (_, props, reports, place) => {
  const picker = await pickerWith(props)
  expect(picker.reports).toEqual(reports)
  expect(picker.confirm()).toEqual(place)
})

test('defaults may be set late', async () => {
  const picker = await pickerWith({ defaultRegions: [] })
  picker.props.defaultRegions = [2, 22, 221]
  await settled()
  expect(picker.reports).toEqual([[2, 22, 221]])
})

test('if the member moves the columns without confirming, they are back at the form\'s regions when the picker opens again', async () => {
  const picker = await pickerWith({ defaultRegions: [2, 21, 212] })
  await picker.pickerViewColumnChange([1, 1])
  held[1] = new Promise(() => {})
  void picker.pickerViewColumnChange([0])
  picker.open()
  expect([picker.loading.value, picker.confirm()]).toEqual([false, [2, 21, 212]])

  await picker.pickerViewColumnChange([1, 1])
  picker.confirm()
  picker.open()
  expect(picker.confirm()).toEqual([2, 22, 221])
})

test('cities of a province that is no longer chosen are dropped', async () => {
  const picker = await pickerWith()
  let answer = () => {}
  held[2] = new Promise(resolve => (answer = resolve))
  const late = picker.pickerViewColumnChange([1])
  expect(picker.loading.value).toBe(true)
  await picker.pickerViewColumnChange([0])
  answer()
  await late
  expect(picker.multiArray.value[1]).toEqual(['r11', 'r12', 'r13'])
  expect(picker.confirm()).toEqual([1, 11, 111])
})

test('regions that failed to load can be loaded again', async () => {
  held = { 0: Promise.reject(new Error()) }
  const picker = await pickerWith({ defaultRegions: [2, 21, 212] })
  expect(picker.retry.value).toBeDefined()
  held = {}
  picker.retry.value!()
  await settled()
  expect(picker.reports).toEqual([[2, 21, 212]])

  await picker.pickerViewColumnChange([0])
  held = { 12: Promise.reject(new Error()) }
  await picker.pickerViewColumnChange([0, 1])
  expect(picker.retry.value).toBeDefined()
  held = {}
  picker.retry.value!()
  await settled()
  expect(picker.retry.value).toBeUndefined()
  expect(picker.confirm()).toEqual([1, 12, 121])
})

test('a picker that has been closed for good asks and reports nothing more', async () => {
  let answer = () => {}
  held[1] = new Promise(resolve => (answer = resolve))
  const picker = await pickerWith({ defaultRegions: [2, 21, 212] })
  picker.scope.stop()
  answer()
  await settled()
  expect(shop.sent('/api/address/lists').map(({ pid }) => pid)).toEqual(['0', '1'])
  expect(picker.reports).toEqual([])
})
