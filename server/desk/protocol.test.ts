import { mkdtemp, mkdir, writeFile } from 'node:fs/promises'
import { request } from 'node:http'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { text as textOf } from 'node:stream/consumers'
import { describe, expect, it } from 'vitest'
import type { ApiResponse } from '@/types/api'
import type { Region } from '@/types/region'
import type { UploadedFile } from '@/types/upload'
import { openTestShop } from './testShop'

const outside = await mkdtemp(join(tmpdir(), 'shop-'))
const client = join(outside, 'client')
await mkdir(join(client, 'assets'), { recursive: true })
await writeFile(join(outside, 'secret.txt'), 'secret')
await writeFile(join(client, 'index.html'), '<title>client</title>')
await writeFile(join(client, 'assets/main-1a2b.js'), 'start()')

const shop = await openTestShop({ client })

const multipart = new FormData()
multipart.append('pid', '330000')

describe('a request', () => {
  it.each<[string, string, RequestInit]>([
    ['in the address', '/api/address/lists?pid=330000', { method: 'POST' }],
    ['in a form', '/api/address/lists', {
      method: 'POST', body: 'app_type=app&pid=330000', headers: { 'content-type': 'application/x-www-form-urlencoded;application/json' },
    }],
    ['in parts', '/api/address/lists', { method: 'POST', body: multipart }],
    ['under a path in other upper and lower case', '/api/Address/LISTS?pid=330000', { method: 'POST' }],
  ])('brings its fields %s', async (_, path, init) => {
    const response = await fetch(shop.address + path, init)
    const reply = await response.json() as ApiResponse<Region[]>
    expect(reply).toMatchObject({ code: 0, timestamp: expect.any(Number) })
    expect(reply.data[0]).toEqual({ id: 330100, name: '杭州市', level: 2 })
    expect(response.headers.get('access-control-allow-origin')).toBe('*')
  })

  it.each([
    ['/api/address/lists?pid=330000', 'GET'],
    ['/api/pay/type', 'POST'],
    ['/api/site/status', 'GET'],
  ])('for %s is refused as a %s', async (path, method) => {
    expect(await (await fetch(shop.address + path, { method })).json()).toMatchObject({ code: -1, message: '请求方式有误' })
  })

  it('for an unknown endpoint gets an ordinary reply that refuses it', async () => {
    const response = await fetch(`${shop.address}/pintuan/api/nothing/here`)
    expect(response.status).toBe(404)
    expect(await response.json()).toMatchObject({ code: -1 })
  })
})

describe('the client', () => {
  /** Sends the path as it is written; fetch would tidy it up first. */
  const raw = (path: string) => new Promise<{ status?: number, headers: NodeJS.Dict<string | string[]>, text: string }>((resolve, reject) => {
    request(shop.address, { path }, response => {
      textOf(response).then(text => resolve({ status: response.statusCode, headers: response.headers, text }), reject)
    }).on('error', reject).end()
  })

  it.each(['/../secret.txt', '/..%2fsecret.txt', '/assets/..%2f..%2fsecret.txt', '/%2e%2e/secret.txt', '/..%5csecret.txt', '/%'])('serves no file outside its folder for %s', async path => {
    const { status, text } = await raw(path)
    expect(status).toBeGreaterThanOrEqual(400)
    expect(text).not.toContain('secret')
  })

  it.each(['/', '/pages/init/init', '/pages_tool/login/login?back=%2Fpages'])('serves its start file for the page %s', async path => {
    expect(await raw(path)).toMatchObject({ status: 200, text: '<title>client</title>', headers: { 'cache-control': 'no-cache' } })
  })

  it('lets browsers keep files with a hashed name', async () => {
    expect((await raw('/assets/main-1a2b.js')).headers['cache-control']).toContain('immutable')
  })

  it.each([
    ['/h5/pages_tool/goods/detail?goods_id=3', '/pages_tool/goods/detail?goods_id=3'],
    ['/h5//elsewhere.example/x', '/elsewhere.example/x'],
  ])('is also found by a shared link such as %s', async (path, location) => {
    expect(await raw(path)).toMatchObject({ status: 302, headers: { location } })
  })
})

it.each([
  ['bytes=0-1', 'bytes 0-1/62836', 2],
  ['bytes=62830-', 'bytes 62830-62835/62836', 6],
  ['bytes=70000-', null, 62836],
])('a request for "%s" of a film gets that part, or the whole film if it is shorter', async (range, told, length) => {
  const film = await fetch(`${shop.address}/upload/video/headset.mp4`, { headers: { range } })
  expect([film.status, film.headers.get('content-range'), (await film.arrayBuffer()).byteLength]).toEqual([told ? 206 : 200, told, length])
})

describe('an uploaded picture', () => {
  const png = Buffer.from('iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAYAAAAfFcSJAAAADUlEQVR42mNk+M9QDwADhgGAWjR9awAAAABJRU5ErkJggg==', 'base64')
  const upload = async (bytes: Buffer) => {
    const body = new FormData()
    body.append('file', new Blob([new Uint8Array(bytes)], { type: 'image/png' }), 'file.png')
    return await (await fetch(`${shop.address}/api/upload/headimg`, { method: 'POST', body })).json() as ApiResponse<UploadedFile>
  }

  it('is served as it was sent, whatever size is asked for', async () => {
    const { data } = await upload(png)
    for (const path of [data.pic_path, data.pic_path.replace('.png', '_MID.png')]) {
      const picture = await fetch(`${shop.address}/${path}`)
      expect(picture.headers.get('content-type')).toBe('image/png')
      expect(Buffer.from(await picture.arrayBuffer())).toEqual(png)
    }
  })

  it('can be sent as text', async () => {
    const images = `data:image/jpeg;base64,${png.toString('base64')}`
    expect(await shop.post('/api/upload/headimgBase64', { images })).toMatchObject({ code: 0, data: { pic_path: expect.stringMatching(/\.png$/) } })
  })

  it('is refused if it is no picture, whatever its type says', async () => {
    expect(await upload(Buffer.from('<script>alert(1)</script>'))).toMatchObject({ code: -1, message: '请上传图片' })
  })

  it('is copied from this shop only', async () => {
    const pull = (host: string) => shop.post('/api/upload/headimgPull', { path: `${host}/upload/avatar/a.jpg` })
    expect(await pull(shop.address)).toMatchObject({ code: 0, data: { pic_path: 'upload/avatar/a.jpg' } })
    expect(await pull('http://127.0.0.1:1')).toMatchObject({ code: -1 })
  })
})
