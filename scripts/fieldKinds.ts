/**
 * Tells `src/common/values/reading.ts` what the shop's fields hold, as `src/types/` declares them. The client knows a field by its name
 * alone, so all declarations of one name have to agree.
 */
import { readdirSync } from 'node:fs'
import { relative } from 'node:path'
import { fileURLToPath } from 'node:url'
import ts from 'typescript'
import type { Plugin } from 'vite'

const MODULE = 'virtual:field-kinds'
const pathOf = (file: string) => fileURLToPath(new URL(`../${file}`, import.meta.url))

/** The kinds that a single value can be read as. If the declarations of a field allow several, the first of them counts. */
const singles = ['text', 'money', 'number', 'boolean'] as const

/** A word is a text that never looks like a number, so it goes with each of the singles. */
type Kind = typeof singles[number] | 'word' | 'list' | 'record' | 'null'

/** A field as one place declares it. */
interface Declaration {
  place: string
  kinds: Set<Kind>
  optional: boolean
}

/** Collects the fields in the answers of `Endpoints` and in `Besides`. The entries of a list or an open record are called "name*". */
function declaredFields(file: string): Map<string, Declaration[]> {
  const { options } = ts.getParsedCommandLineOfConfigFile(pathOf('tsconfig.json'), {}, { ...ts.sys, onUnRecoverableConfigFileDiagnostic: () => {} })!
  const program = ts.createProgram([file], { ...options, types: [] })
  const types = program.getTypeChecker()
  const fields = new Map<string, Declaration[]>()
  const seen = new Set<ts.Type>()

  function declare(name: string, field: ts.Symbol, type = types.getTypeOfSymbol(field)): void {
    const parts = partsOf(type)
    const kinds = new Set(parts.flatMap(part => kindOf(part) ?? []))
    fields.set(name, [...fields.get(name) ?? [], { place: placeOf(field), kinds, optional: !name.endsWith('*') && Boolean(field.flags & ts.SymbolFlags.Optional) }])
    for (const part of parts) {
      if (kindOf(part) === 'record') types.getIndexInfosOfType(part).forEach(({ type }) => declare(`${name}*`, field, type))
      // The entries of a list of records go by their own names.
      for (const entry of entriesOf(part)) if (!partsOf(entry).some(one => kindOf(one) === 'record')) declare(`${name}*`, field, entry)
    }
    visit(type)
  }
  function visit(type: ts.Type): void {
    const json = type.getProperty('json')
    const inner = type.isUnion() ? type.types : json && kindOf(type) === 'text' ? [types.getTypeOfSymbol(json)] : entriesOf(type)
    inner.forEach(visit)
    if (kindOf(type) !== 'record' || seen.has(type)) return
    seen.add(type)
    for (const field of type.getProperties()) declare(field.name, field)
  }
  function entriesOf(type: ts.Type): readonly ts.Type[] {
    return kindOf(type) === 'list' ? types.getTypeArguments(type as ts.TypeReference) : []
  }
  function kindOf(type: ts.Type): Kind | undefined {
    const { Null, BooleanLike, NumberLike, StringLike, TemplateLiteral, Object, Intersection } = ts.TypeFlags
    if (type.flags & Null) return 'null'
    if (type.flags & BooleanLike) return 'boolean'
    if (type.flags & NumberLike) return 'number'
    if (type.flags & TemplateLiteral || (type.isStringLiteral() && !/^\d+$/.test(type.value))) return 'word'
    if (type.flags & StringLike) return 'text'
    // Of the texts that carry a mark, only JSON is read like any other text.
    if (type.isIntersection() && type.types.some(({ flags }) => flags & StringLike)) return (['money', 'word'] as const).find(mark => type.getProperty(mark)) ?? 'text'
    if (types.isArrayType(type) || types.isTupleType(type)) return 'list'
    return type.flags & (Object | Intersection) ? 'record' : undefined
  }

  const exported = types.getExportsOfModule(types.getSymbolAtLocation(program.getSourceFile(file)!)!)
  const named = (name: string) => types.getDeclaredTypeOfSymbol(exported.find(one => one.name === name)!)
  for (const path of named('Endpoints').getProperties()) {
    const answer = types.getTypeOfSymbol(path).getProperty('answer')
    if (answer) declare(path.name, answer)
  }
  visit(named('Besides'))
  return fields
}

const partsOf = (type: ts.Type) => type.isUnion() ? type.types : [type]

function placeOf({ declarations: [declaration] = [] }: ts.Symbol): string {
  if (!declaration) return 'src/types'
  const file = declaration.getSourceFile()
  return `${relative(pathOf('.'), file.fileName)}:${file.getLineAndCharacterOfPosition(declaration.getStart()).line + 1}`
}

/** The kinds of value that a field may hold, in words; "optional" where it is left out when there is nothing. */
function kindsOf(name: string, declarations: Declaration[]): string {
  const those = (...kinds: Kind[]) => declarations.filter(declaration => kinds.some(kind => declaration.kinds.has(kind)))
  // Every value of a flag is read as yes or no, so no field of another kind can have its name.
  const particular = those('boolean').length ? declarations : those(...singles)
  const single = singles.find(kind => particular.every(({ kinds }) => kinds.has(kind)))
  if (!single) {
    const places = new Map(particular.map(({ kinds, place }) => [[...kinds].join(' or '), place]))
    throw new Error(`"${name}" is declared apart: ${[...places].map(([kind, place]) => `${kind} in ${place}`).join(', ')}`)
  }
  const [values, texts, lists] = [those(...singles, 'word'), those('text', 'money', 'word'), those('list')]
  return [
    single !== 'text' && particular.length > 0 && single,
    texts.length > 0 && 'text',
    lists.length > 0 && those('record').length > 0 && 'record',
    lists.length > 0 && 'list',
    // A missing number isn't made up. If a name is declared as a list and as a text, the list's declaration decides.
    (single === 'number' || (lists.length ? lists : texts).every(({ optional }) => optional)) && 'optional',
    values.length > 0 && values.every(({ kinds }) => kinds.has('null')) && 'null',
  ].filter(Boolean).join(' ')
}

/** The names of fields by their kinds. Fields that aren't listed are texts, and never left out. */
export function fieldTable(file = pathOf('src/types/endpoints.ts')): Record<string, string> {
  const table: Record<string, string[]> = {}
  for (const [name, declarations] of declaredFields(file)) {
    const kinds = kindsOf(name, declarations)
    // A name with "/" stands for a whole answer. If that is empty, it is read as null anyway, so only numbers and lists need an entry.
    if (name.startsWith('/') ? /number|list/.test(kinds) : kinds !== 'text') (table[kinds] ??= []).push(name)
  }
  return Object.fromEntries(Object.entries(table).map(([kinds, names]) => [kinds, names.sort().join(' ')]))
}

export const fieldKinds = (): Plugin => ({
  name: 'field-kinds',
  resolveId: id => id === MODULE ? `\0${MODULE}` : undefined,
  load(id) {
    if (id !== `\0${MODULE}`) return
    for (const file of readdirSync(pathOf('src/types'))) this.addWatchFile(pathOf(`src/types/${file}`))
    return `export default ${JSON.stringify(fieldTable())}`
  },
})
