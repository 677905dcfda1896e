/** Proportions of the layout's pictures, so that their places are kept before they arrive. */
import { shallowRef, type ShallowRef } from 'vue'
import { img } from '@/common/images'
import { getImageInfo } from '@/shell/screen/images'
import type { DiyPicture } from '@/types/diy'

/**
 * Each picture's height by its width, as the layout gives it or else as the picture turns out; undefined for one that has
 * neither. The list comes whole, so that the page moves at most once.
 */
export function usePictureShapes(pictures: readonly DiyPicture[]): Readonly<ShallowRef<(number | undefined)[] | undefined>> {
  const given = pictures.map(givenShape)
  const shapes = shallowRef<(number | undefined)[]>()
  if (pictures.every((picture, index) => given[index] || !picture.imageUrl)) shapes.value = given
  else void Promise.all(pictures.map((picture, index) => given[index] ?? ownShape(picture))).then(all => (shapes.value = all))
  return shapes
}

export function givenShape({ imgWidth, imgHeight }: DiyPicture): number | undefined {
  const shape = Number(imgHeight) / Number(imgWidth)
  return shape > 0 && shape < Infinity ? shape : undefined
}

async function ownShape({ imageUrl }: DiyPicture): Promise<number | undefined> {
  if (!imageUrl) return
  return getImageInfo(img(imageUrl)).then(({ width, height }) => height / width || undefined, () => undefined)
}
