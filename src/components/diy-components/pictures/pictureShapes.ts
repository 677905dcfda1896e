/** Proportions of the layout's pictures, so that their places are kept before they arrive. */
import { shallowRef, type ShallowRef } from 'vue'
import { img } from '@/common/images'
import { getImageInfo } from '@/shell/screen/images'
import type { DiyPicture } from '@/types/diy'

/**
 * Each picture's height divided by its width, from the layout or else from the picture itself; undefined if neither tells it.
 * All of them come at once, so that the page moves only once.
 */
export function usePictureShapes(pictures: readonly DiyPicture[]): Readonly<ShallowRef<(number | undefined)[] | undefined>> {
  const given = pictures.map(givenShape)
  const shapes = shallowRef<(number | undefined)[]>()
  if (pictures.every((picture, index) => given[index] || !picture.imageUrl)) shapes.value = given
  else void Promise.all(pictures.map((picture, index) => given[index] ?? ownShape(picture))).then(all => (shapes.value = all))
  return shapes
}

function givenShape({ imgWidth, imgHeight }: DiyPicture): number | undefined {
  const shape = Number(imgHeight) / Number(imgWidth)
  return shape > 0 && shape < Infinity ? shape : undefined
}

async function ownShape({ imageUrl }: DiyPicture): Promise<number | undefined> {
  if (!imageUrl) return
  return getImageInfo(img(imageUrl)).then(({ width, height }) => height / width || undefined, () => undefined)
}
