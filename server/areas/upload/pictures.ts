/** Everything under "/upload/": what was uploaded, the client's own pictures, videos, voices, and drawings for all the rest. */
import { randomUUID } from 'node:crypto'
import { existsSync, readFileSync } from 'node:fs'
import { drawPicture } from '../../artwork/index'
import { recordVoice } from '../../artwork/voice'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'

export interface Picture {
  type: string
  bytes: Buffer | string
}

const album = remember(() => ({ uploads: new Map<string, Picture>() }))

/** The types of pictures, known by their first bytes: the type that the sender names proves nothing. */
const kinds = [
  { type: 'image/png', extension: 'png', begins: /^\x89PNG/ },
  { type: 'image/jpeg', extension: 'jpg', begins: /^\xff\xd8\xff/ },
  { type: 'image/gif', extension: 'gif', begins: /^GIF8/ },
  { type: 'image/webp', extension: 'webp', begins: /^RIFF....WEBP/s },
]

const widths = { BIG: 800, MID: 400, SMALL: 200 }

/** Keeps an upload under a name of its own, and returns its path. */
export function keep(folder: string, extension: string, file: Picture): string {
  const path = `upload/${folder}/${randomUUID()}.${extension}`
  album.uploads.set(path, file)
  return path
}

export function keepPicture(bytes: Buffer): string {
  const start = bytes.toString('latin1', 0, 16)
  const { type, extension } = kinds.find(({ begins }) => begins.test(start)) ?? refuse('请上传图片')
  return keep('member', extension, { type, bytes })
}

/** Keeps a separate picture for one size of this path. Without it, a request for that size gets the whole picture. */
export const keepSize = (path: string, size: keyof typeof widths, bytes: Buffer) =>
  void album.uploads.set(path.replace(/(?=\.\w+$)/, `_${size}`), { type: 'image/png', bytes })

export const dropPicture = (path: string) => void album.uploads.delete(path)

/** `path` is without a leading "/", and may ask for a size: "upload/goods/lamp_MID.jpg". */
export function pictureAt(path: string): Picture {
  const size = /_(BIG|MID|SMALL)(?=\.\w+$)/.exec(path) as [string, keyof typeof widths] | null
  const plain = size ? path.replace(size[0], '') : path
  return album.uploads.get(path)
    ?? album.uploads.get(plain)
    ?? clientPictureAt(plain)
    ?? videoAt(plain)
    ?? voiceAt(plain)
    ?? { type: 'image/svg+xml', bytes: drawPicture(plain, { width: size ? widths[size[1]] : undefined }) }
}

/** The client's own pictures. An operator's image server has them as PNG files; here browsers get the drawings themselves. */
function clientPictureAt(path: string): Picture | undefined {
  const name = /^upload\/client\/([\w/-]+)\.png$/.exec(path)?.[1]
  const drawing = new URL(`../../../pictures/${name}.svg`, import.meta.url)
  return name && existsSync(drawing) ? { type: 'image/svg+xml', bytes: readFileSync(drawing) } : undefined
}

/** The shop's own pictures, which lie beside the uploaded ones. */
export function decorationAt(path: string): Picture | undefined {
  const name = /^(?:app\/component\/view|public\/static\/img)\/[\w/]*?(\w+)\.png$/.exec(path)?.[1]
  const drawing = new URL(`../../artwork/decoration/${name}.svg`, import.meta.url)
  return name && existsSync(drawing) ? { type: 'image/svg+xml', bytes: readFileSync(drawing) } : undefined
}

function videoAt(path: string): Picture | undefined {
  const name = /^upload\/video\/([\w-]+\.mp4)$/.exec(path)?.[1]
  const video = new URL(`../../artwork/video/${name}`, import.meta.url)
  return name && existsSync(video) ? { type: 'video/mp4', bytes: readFileSync(video) } : undefined
}

function voiceAt(path: string): Picture | undefined {
  const name = /^upload\/voice\/([\w-]+)\.wav$/.exec(path)?.[1]
  return name ? { type: 'audio/wav', bytes: recordVoice(name) } : undefined
}
