import { Resvg } from '@resvg/resvg-js'
import { describe, expect, it } from 'vitest'
import { drawPicture } from './index'

const folders = ['adv', 'article', 'avatar', 'brand', 'code', 'escort', 'game', 'gift', 'giftcard', 'goods', 'nav', 'portrait', 'store', 'elsewhere']

describe('drawPicture', () => {
  it.each(folders)('draws %s in any proportion as sound SVG', folder => {
    for (const size of [{ width: 300, height: 300 }, { width: 750, height: 120 }, { width: 120, height: 600 }]) {
      for (let i = 0; i < 25; i++) {
        const svg = drawPicture(`upload/${folder}/thing-${i}.jpg`, size)
        expect(svg).not.toMatch(/NaN|undefined|Infinity/)
        expect(new Resvg(svg, { font: { loadSystemFonts: false } })).toMatchObject(size)
      }
    }
  })

  it('shows the same thing for the same path and in each of its sizes, and another for another path', () => {
    const mug = drawPicture('upload/goods/red-mug.jpg')
    expect(drawPicture('upload/goods/red-mug.jpg')).toBe(mug)
    expect(drawPicture('upload/goods/red-mug_SMALL.jpg')).toBe(mug)
    expect(drawPicture('upload/goods/tea.jpg')).not.toBe(mug)
  })

  it('keeps the proportions when one side is asked for', () => {
    expect(drawPicture('upload/game/a.jpg', { width: 300 })).toContain('width="300" height="400"')
    expect(drawPicture('upload/game/a.jpg', { height: 400 })).toContain('width="300" height="400"')
    expect(drawPicture('upload/adv/a-750x500.jpg', { width: 300 })).toContain('width="300" height="200"')
  })

  it('takes the genre from the folder, not from a name that sounds like one', () => {
    expect(drawPicture('upload/adv/gift.jpg', { width: 300 })).toContain('height="128"')
  })
})
