import { expect, test } from 'vitest'
import { readRecord } from './record'

const kinds = { S: { componentName: 'Search', positionWay: 'fixed' }, s: { componentName: 'Search' }, T: { componentName: 'TopCategory' }, x: { componentName: 'Text' } }
const letterOf = (entry: object) => Object.entries(kinds).find(([, kind]) => JSON.stringify(kind) === JSON.stringify(entry))?.[0]

/** Layouts by their widgets' letters; the number tells how many widgets the tabs found above them. */
test.each([
  ['xxs', 'xxs', undefined],
  ['xxSx', 'Sxxx', undefined],
  ['xTxS', 'Sxx', 0],
  ['SxTx', 'Sxx', 2],
  ['xSxT', 'Sxx', 3],
  ['xTx', 'xx', 1],
] as const)('the layout %s shows %s, and its tabs come after %s', (layout, shown, above) => {
  const value = [...layout].map(letter => kinds[letter as keyof typeof kinds])
  const { diyData, topIndexValue } = readRecord(JSON.stringify({ global: {}, value }))
  expect(diyData.value!.map(letterOf).join('')).toBe(shown)
  expect(topIndexValue?.moduleIndex).toBe(above)
})

test.each(['{}', '{"global":null,"value":{}}', '{"value":[null,"Text"]}'])('%s is an empty page', text => {
  expect(readRecord(text).diyData).toEqual({ global: {}, value: [] })
})

test('a layout whose lists have lost an entry keeps the others', () => {
  const text = '{"value":{"1":{"componentName":"Notice","list":{"2":{"title":"a"}},"noticeIds":{"1":5}}}}'
  expect(readRecord(text).diyData.value).toEqual([{ componentName: 'Notice', list: [{ title: 'a' }], noticeIds: [5] }])
})

test('nothing in a layout is null', () => {
  const text = '{"value":[null,{"componentName":"Notice","margin":null,"list":[null,{"title":"a","link":null},null]}]}'
  expect(readRecord(text).diyData.value).toStrictEqual([{ componentName: 'Notice', list: [{ title: 'a' }] }])
})

test.each(['""', '{}', '7'])('a widget with %s for its list has none', list => {
  expect(readRecord(`{"value":[{"componentName":"ImageAds","list":${list}}]}`).diyData.value).toEqual([{ componentName: 'ImageAds' }])
})

test.each([['"3,8,5"', ['3', '8', '5']], ['7', ['7']], ['[3,8]', [3, 8]], ['""', undefined], ['{}', undefined]])('the picked goods %s are %j', (goodsId, picked) => {
  const text = `{"value":[{"componentName":"ManyGoodsList","list":[{"goodsId":${goodsId}}]}]}`
  expect(readRecord(text).diyData.value).toEqual([{ componentName: 'ManyGoodsList', list: [{ goodsId: picked }] }])
})

test.each(['<html>', 'null', '"text"', '[]'])('%s is no layout', text => expect(() => readRecord(text)).toThrow())
