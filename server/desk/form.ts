/** The fields of a request, from its query and its body alike. `Fields` are those that the endpoint declares. */
import type { IncomingMessage } from 'node:http'
import { noteHost } from './address'
import { fieldlessPosts } from '@/types/endpoints'
import { refuse } from './refusal'

const LARGEST_BODY = 20 * 1024 * 1024

/** Fields that every request carries. */
type Common = 'token' | 'store_id'

/** The method that a request must use: POST if it has fields of its own, or if its path is among the `fieldlessPosts`. */
export function methodFor(path: string, fields: Iterable<string>): 'GET' | 'POST' {
  const own = [...fields].some(name => !['app_type', 'app_type_name', 'token', 'store_id'].includes(name))
  return own || fieldlessPosts.some(post => post.toLowerCase() === path.toLowerCase()) ? 'POST' : 'GET'
}

export class Form<Fields = Record<string, unknown>> {
  private constructor(
    private readonly fields: Map<string, FormDataEntryValue>,
    /** The address by which the request called the shop. */
    readonly host: string,
    private readonly method: string | undefined,
  ) {}

  static async of(request: IncomingMessage, query: URLSearchParams): Promise<Form> {
    const fields = new Map<string, FormDataEntryValue>(query)
    const body = await bodyOf(request)
    if (body.length > 0) {
      for (const [name, value] of await entries(body, request.headers['content-type'] ?? '')) fields.set(name, value)
    }
    noteHost(request.headers.host ?? '')
    return new Form(fields, request.headers.host ?? '', request.method)
  }

  /**
   * Tells whether the request came by the right method.
   * `store_id` comes with every request, but it may also be the only field of a POST.
   */
  comesRightly(path: string): boolean {
    return this.method === methodFor(path, this.fields.keys()) || (this.method === 'POST' && this.fields.has('store_id'))
  }

  has(name: Name<Fields>): boolean {
    return this.fields.has(name)
  }

  /** The field's text, or "" if it is missing. */
  text(name: Name<Fields>): string {
    const value = this.fields.get(name)
    return typeof value === 'string' ? value : ''
  }

  /** The field's number, or 0 if it is missing or no number. */
  number(name: Name<Fields>): number {
    return Number(this.text(name)) || 0
  }

  /** The record that a field holds as JSON text. */
  json(name: Name<Fields>): Record<string, unknown> {
    try {
      return Object(JSON.parse(this.text(name)))
    } catch {
      return refuse('请求格式有误')
    }
  }

  /** The record that a field names, such as `order_id`. Refuses if it isn't among `items`. */
  pick<Key extends Name<Fields>, Item extends Record<Key, string | number>>(name: Key, items: readonly Item[]): Item {
    return items.find(item => String(item[name]) === this.text(name)) ?? refuse('内容不存在或已删除')
  }

  async file(name: Name<Fields>): Promise<Buffer | undefined> {
    const value = this.fields.get(name)
    return value instanceof File ? Buffer.from(await value.arrayBuffer()) : undefined
  }
}

/** The names of all fields. Where `Fields` is a union, the fields of each member count. */
type Name<Fields> = (Fields extends unknown ? keyof Fields & string : never) | Common

async function bodyOf(request: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = []
  let size = 0
  for await (const chunk of request as AsyncIterable<Buffer>) {
    size += chunk.length
    // A body that is too large is read to its end but not kept. Otherwise the sender wouldn't get the refusal.
    if (size <= LARGEST_BODY) chunks.push(chunk)
  }
  return size <= LARGEST_BODY ? Buffer.concat(chunks) : refuse('上传的内容过大')
}

async function entries(body: Buffer, type: string): Promise<Iterable<[string, FormDataEntryValue]>> {
  if (!type.startsWith('multipart/')) return new URLSearchParams(body.toString())
  return new Response(new Uint8Array(body), { headers: { 'content-type': type } }).formData().catch(() => refuse('请求格式有误'))
}
