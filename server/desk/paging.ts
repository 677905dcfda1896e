import type { Form } from './form'

/** The page of a list that a request asks for. */
export function pageOf<Item>(items: Item[], form: Form) {
  const size = ['page_size', 'pageSize', 'limit'].map(name => form.number(name)).find(Boolean) ?? 10
  const from = (Math.max(1, form.number('page')) - 1) * size
  return { count: items.length, page_count: Math.ceil(items.length / size), list: items.slice(from, from + size) }
}

/** The items that a widget has picked, by their numbers in a field such as "3,5". Undefined if it has picked none. */
export function pickedOf<Key extends string, Item extends Record<Key, number>>(
  items: Item[], form: Form, field: string, key: Key,
): Item[] | undefined {
  const ids = form.text(field).split(',').filter(Boolean).map(Number)
  return ids.length ? items.filter(item => ids.includes(item[key])) : undefined
}
