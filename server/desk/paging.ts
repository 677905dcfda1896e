import type { Form } from './form'

/** The page of a list that a request asks for. */
export function pageOf<Item>(items: Item[], form: Form) {
  const size = ['page_size', 'pageSize', 'limit'].map(name => form.number(name)).find(Boolean) ?? 10
  const from = (Math.max(1, form.number('page')) - 1) * size
  return { count: items.length, page_count: Math.ceil(items.length / size), list: items.slice(from, from + size) }
}
