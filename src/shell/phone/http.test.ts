import { expect, test, vi } from 'vitest'
import { uploadFile } from './http'

test.each([
  ['image/jpeg', 'file.jpg'],
  ['image/svg+xml', 'file.svg'],
  ['audio/webm;codecs=opus', 'file.webm'],
  ['audio/mpeg', 'file.mp3'],
  ['audio/x-wav', 'file.wav'],
  ['', 'file.bin'],
])('a picked file of type "%s" is sent as "%s"', async (type, name) => {
  const sent: BodyInit[] = []
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit = {}) => {
    if (body) sent.push(body)
    return new Response(new Blob(['x'], { type }))
  })
  await uploadFile({ url: 'https://shop.example/api/upload/x', filePath: 'blob:1', name: 'file' })
  vi.unstubAllGlobals()
  expect(((sent[0] as FormData).get('file') as File).name).toBe(name)
})
