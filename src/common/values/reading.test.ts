import { resolve } from 'node:path'
import ts from 'typescript'
import { expect, test } from 'vitest'
import { listOf } from './json'
import { kindOf, readAnswer, readData } from './reading'

test('what another shop writes otherwise comes out as ours does', () => {
  expect(readAnswer({
    order_id: '12', is_free: '1', pay_status: null, stock: 3, price: 30, pay_money: '30.00', order_name: null, goods_image: null, goods_list: null, member_list: [null, { member_id: '7' }],
    mobile: '13800010001', delivery_no: '773012345678901', order_no: '20261224000000001', zone_id: '0012', distance: '1.5', status: 'online', info: { num: '2' },
  })).toStrictEqual({
    order_id: 12, is_free: 1, stock: 3, price: '30.00', pay_money: '30.00', order_name: '', goods_image: '', goods_list: [], member_list: [{ member_id: 7 }],
    mobile: '13800010001', delivery_no: '773012345678901', order_no: '20261224000000001', zone_id: '0012', distance: 1.5, status: 'online', info: { num: 2 },
  })
  expect(readAnswer({
    nickname: 2046, rate: 0.6, value: 20261225143128, reward_type_num: '8.50', code: '-3', member_list: [{ address: 7 }, []], options: [1, '2'],
  })).toStrictEqual({ nickname: '2046', rate: '0.6', value: '20261225143128', reward_type_num: '8.50', code: -3, member_list: [{ address: '7' }], options: ['1', '2'] })
  expect([null, '12', 12].map(readAnswer)).toEqual([null, '12', 12])
})

test('a list that has lost an entry may be numbered; service cards are a record by their numbers', () => {
  expect(readData({ 0: { order_id: '1' }, 2: { modules: { 1: 'coupon' } } })).toEqual([{ order_id: 1 }, { modules: ['coupon'] }])
  expect(listOf('{"0":{"value":{"1":{"sku_id":"3"}}}}')).toEqual([{ value: [{ sku_id: 3 }] }])
  expect(readData({ member_card_list: { 7: { item_id: '7' } } })).toEqual({ member_card_list: { 7: { item_id: 7 } } })
})

test.each([[null], [[]], [{}]])('%j says that there is nothing', nothing => {
  expect(readData(nothing)).toBeNull()
  const given = ['info', 'config', 'delivery', 'value', 'goods_list', 'form_data', 'member_card_list'].map(name => [name, nothing])
  expect(readData(Object.fromEntries(given))).toStrictEqual({ goods_list: [] })
})

test('a missing answer isn\'t an emptied one', () => expect(readAnswer({ val: null, discount_money: null, title: null })).toStrictEqual({ title: '' }))

/** What a field is declared to hold: "word" is a text that can't be taken for a number. */
type Held = 'number' | 'text' | 'word' | 'list' | 'record' | 'other'

interface Place { held: Held[], optional: boolean }

/** All fields that the shop's answers are declared to have, with what each place says they hold. */
function declaredFields(): Map<string, Place[]> {
  const file = resolve('src/types/endpoints.ts')
  const { options } = ts.getParsedCommandLineOfConfigFile('tsconfig.json', {}, { ...ts.sys, onUnRecoverableConfigFileDiagnostic: () => {} })!
  const program = ts.createProgram([file], { ...options, types: [] })
  const types = program.getTypeChecker()
  const endpoints = types.getExportsOfModule(types.getSymbolAtLocation(program.getSourceFile(file)!)!).find(({ name }) => name === 'Endpoints')!
  const fields = new Map<string, Place[]>()
  const seen = new Set<ts.Type>()
  const isList = (type: ts.Type) => types.isArrayType(type) || types.isTupleType(type)
  const partsOf = (type: ts.Type) => type.isUnion() ? type.types : [type]

  function held(type: ts.Type): Held | undefined {
    const { NumberLike, StringLike, Null, Undefined, BooleanLike } = ts.TypeFlags
    if (type.flags & (Null | Undefined | BooleanLike)) return undefined
    if (type.flags & NumberLike) return 'number'
    if (type.flags & StringLike) return type.flags & ts.TypeFlags.TemplateLiteral || (type.isStringLiteral() && !/^\d*$/.test(type.value)) ? 'word' : 'text'
    return isList(type) ? 'list' : type.flags & (ts.TypeFlags.Object | ts.TypeFlags.Intersection) ? 'record' : 'other'
  }
  function visit(type: ts.Type): void {
    if (type.isUnion()) return type.types.forEach(visit)
    if (isList(type)) return types.getTypeArguments(type as ts.TypeReference).forEach(visit)
    if (!(type.flags & (ts.TypeFlags.Object | ts.TypeFlags.Intersection)) || seen.has(type)) return
    seen.add(type)
    types.getIndexInfosOfType(type).forEach(({ type }) => visit(type))
    for (const field of type.getProperties()) {
      const declared = types.getTypeOfSymbol(field)
      const kinds = [...new Set(partsOf(declared).flatMap(part => held(part) ?? []))]
      fields.set(field.name, [...fields.get(field.name) ?? [], { held: kinds, optional: Boolean(field.flags & ts.SymbolFlags.Optional) }])
      visit(declared)
    }
  }
  for (const path of types.getDeclaredTypeOfSymbol(endpoints).getProperties()) {
    const answer = types.getTypeOfSymbol(path).getProperty('answer')
    if (answer) visit(types.getTypeOfSymbol(answer))
  }
  return fields
}

/** What a field arrives as wherever its name stands. One that is a number here and a text there has to be declared as both. */
function isSound(name: string, { held, optional }: Place): boolean {
  const [only] = held
  const missing = [null, [], {}].filter(nothing => (readAnswer({ [name]: nothing })[name] ?? undefined) === undefined)
  // Beside a record there may be an empty text.
  if (held.includes('list') && !Array.isArray(readAnswer<Record<string, unknown>>({ [name]: { 1: 'a' } })[name])) return false
  if (held.includes('record')) return optional && missing.length >= (held.includes('text') ? 2 : 3)
  // Code that reads an optional list copes with a missing one, whatever its name.
  if (held.includes('list') && !optional && missing.length) return false
  if (held.length !== 1 || only === 'other') return true
  const kind = kindOf(name)
  if (only === 'number') return kind === only
  // A text called a type or a state is a word, which no reading takes for a number.
  if (only === 'text' && kind === 'number' && !/(type|state)$/.test(name)) return false
  return optional || kind === 'number' || !missing.includes(null)
}

test('every field that is declared is read as it is declared', () => {
  const fields = declaredFields()
  expect(fields.size).toBeGreaterThan(500)
  const misread = [...fields].flatMap(([name, places]) => places.filter(place => !isSound(name, place))
    .map(({ held, optional }) => `${name}${optional ? '?' : ''}: declared as ${held.join(' or ')}, read as ${kindOf(name)}`))
  expect([...new Set(misread)]).toEqual([])
})
