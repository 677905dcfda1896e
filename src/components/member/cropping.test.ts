import { expect, test } from 'vitest'
import { useCropping } from './cropping'

type Cropping = ReturnType<typeof useCropping>

test.each<[string, (picture: Cropping) => void, left: number, top: number, side: number]>([
  ['no change', () => {}, 100, 0, 200],
  ['a move within the picture', picture => picture.move(30, 0), 80, 0, 200],
  ['a move beyond its edge', picture => picture.move(1000, -1000), 0, 0, 200],
  ['an enlargement', picture => picture.zoom(2), 150, 50, 100],
  ['an enlargement around the upper left corner of the window', picture => picture.zoom(2, -150, -150), 100, 0, 100],
  ['an enlargement that is undone after a move', picture => (picture.zoom(2), picture.move(-500, -500), picture.zoom(0.1)), 200, 0, 200],
])('after %s the window is filled', (_, change, left, top, side) => {
  const picture = useCropping(300)
  picture.begin(400, 200)
  change(picture)
  expect(picture.cut()).toEqual({ left: expect.closeTo(left), top: expect.closeTo(top), side: expect.closeTo(side) })
})
