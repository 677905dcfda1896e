/** Sparks that fly from the middle of a celebration to all sides. Lengths are in rpx. */
import { rpx } from '@/shell/phone/system'

export type Range = readonly [least: number, most: number]

interface Burst {
  count: number
  /** Radians that chance adds to each spark's even share of the circle. */
  stray: Range
  distance: Range
  size: Range
  /** The sparks take these colours in turn. */
  colours: readonly string[]
}

export const between = ([least, most]: Range) => least + Math.random() * (most - least)

/** The style of each spark: its way as the variables `--x` and `--y`, its size and its colour. */
export function burst({ count, stray, distance, size, colours }: Burst): Record<string, string>[] {
  return Array.from({ length: count }, (_, place) => {
    const angle = place * 2 * Math.PI / count + between(stray)
    const far = between(distance)
    return {
      '--x': rpx(Math.round(Math.cos(angle) * far)),
      '--y': rpx(Math.round(Math.sin(angle) * far)),
      '--size': rpx(Math.round(between(size))),
      background: colours[place % colours.length]!,
    }
  })
}
