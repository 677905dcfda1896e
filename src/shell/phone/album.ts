/** The phone's own pictures: picked, cut, read, and saved there. */
import { ShellFailure } from '../failure'
import { request } from './http'
import { scriptable } from '../scriptable'

const LONG_SIDE = 1600
/** A long screenshot stays wide enough to be read. */
const SHORT_SIDE = 1080
/** Some phones can't draw a picture with more pixels. */
const PIXELS = 16_000_000

/**
 * Lets the member pick up to `count` pictures; gives addresses that `uploadFile` and `<img>` take. Calling it off is a cancelled
 * failure, of which some phones say nothing. `picked` is called as soon as he has picked some.
 */
export const chooseImages = scriptable('chooseImages', async (count = 9, picked?: () => void): Promise<string[]> => {
  const files = await pickFiles('image/*', count)
  picked?.()
  return Promise.all(files.slice(0, count).map(async file => URL.createObjectURL(await smaller(file))))
})

function pickFiles(accept: string, count: number): Promise<File[]> {
  return new Promise((resolve, reject) => {
    const field = Object.assign(document.createElement('input'), { type: 'file', accept, multiple: count > 1 })
    field.hidden = true
    document.body.append(field)
    const end = () => {
      field.remove()
      if (field.files?.length) resolve([...field.files])
      else reject(new ShellFailure('chooseImages:fail cancel', { cancelled: true }))
    }
    field.addEventListener('change', end, { once: true })
    field.addEventListener('cancel', end, { once: true })
    field.click()
  })
}

/** Photos leave the phone in a size that a slow line can carry. */
async function smaller(file: File): Promise<Blob> {
  if (!/jpeg|png|webp/.test(file.type) || file.size < 300_000) return file
  const address = URL.createObjectURL(file)
  const picture = await decoded(address).catch(() => undefined).finally(() => URL.revokeObjectURL(address))
  if (!picture) return file
  const { naturalWidth: width, naturalHeight: height } = picture
  const scale = Math.min(1, Math.max(LONG_SIDE / Math.max(width, height), SHORT_SIDE / Math.min(width, height)), Math.sqrt(PIXELS / width / height))
  const canvas = whiteCanvas(Math.round(width * scale), Math.round(height * scale))
  canvas.getContext('2d')!.drawImage(picture, 0, 0, canvas.width, canvas.height)
  const drawn = await new Promise<Blob | null>(resolve => canvas.toBlob(resolve, 'image/jpeg', 0.82))
  return drawn && drawn.size < file.size ? drawn : file
}

/** As the phone was held when it was taken: `createImageBitmap` leaves photos lying on their side before iOS 17. */
async function decoded(address: string): Promise<HTMLImageElement> {
  const picture = new Image()
  picture.src = address
  await picture.decode()
  return picture
}

/** What is see-through in a picture would be black in a JPEG. */
function whiteCanvas(width: number, height: number): HTMLCanvasElement {
  const canvas = Object.assign(document.createElement('canvas'), { width, height })
  const drawing = canvas.getContext('2d')!
  drawing.fillStyle = '#fff'
  drawing.fillRect(0, 0, width, height)
  return canvas
}

/** Puts a picture among the phone's downloads, in a form that albums take. */
export const saveImage = scriptable('saveImage', async (address: string): Promise<void> => {
  try {
    const { statusCode, data } = await request({ url: address, method: 'GET', responseType: 'blob' })
    if (statusCode !== 200) throw new Error(`The picture's answer was ${statusCode}.`)
    const picture = await forAlbums(data as Blob)
    const link = document.createElement('a')
    link.href = URL.createObjectURL(picture)
    link.download = `${Date.now()}.${picture.type === 'image/jpeg' ? 'jpg' : picture.type.slice('image/'.length)}`
    link.click()
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000)
  } catch (cause) {
    throw new ShellFailure('saveImage:fail', { cause })
  }
})

async function forAlbums(picture: Blob): Promise<Blob> {
  if (/^image\/(jpeg|png|gif)$/.test(picture.type)) return picture
  const address = URL.createObjectURL(picture)
  try {
    const drawing = await decoded(address)
    const canvas = Object.assign(document.createElement('canvas'), { width: drawing.naturalWidth, height: drawing.naturalHeight })
    canvas.getContext('2d')!.drawImage(drawing, 0, 0)
    return await new Promise((resolve, reject) => canvas.toBlob(drawn => drawn ? resolve(drawn) : reject(new Error('Nothing was drawn.'))))
  } finally {
    URL.revokeObjectURL(address)
  }
}

interface Cut { left: number, top: number, side: number }

/** A square of a picked picture, told in its own pixels, as base64 data text. */
export const cropImage = scriptable('cropImage', async (filePath: string, { left, top, side }: Cut, longest = 600): Promise<string> => {
  const picture = await decoded(filePath)
  const length = Math.round(Math.min(side, longest))
  const canvas = whiteCanvas(length, length)
  canvas.getContext('2d')!.drawImage(picture, left, top, side, side, 0, 0, length, length)
  return canvas.toDataURL('image/jpeg', 0.9)
})

/** The base64 text of a picked file, without the "data:" lead. */
export const readFileBase64 = scriptable('readFileBase64', async (filePath: string): Promise<string> => {
  try {
    const file = await fetch(filePath).then(picked => picked.blob())
    return await new Promise((resolve, reject) => {
      const reader = new FileReader()
      reader.onload = () => resolve(String(reader.result).split(',')[1] ?? '')
      reader.onerror = () => reject(reader.error)
      reader.readAsDataURL(file)
    })
  } catch (cause) {
    throw new ShellFailure('readFile:fail', { cause })
  }
})
