/** Pictures for the stand-in shop: drawn on the spot, the same each time for the same path. */
import { drawAdvert } from './advert'
import { drawArticle } from './article'
import { drawAvatar, drawPortrait } from './avatar'
import { drawBrand } from './brand'
import { drawBarcode, drawCode } from './code'
import { drawNavigation } from './emblem'
import { drawEscort } from './escort'
import { drawGame } from './game'
import { drawGift } from './gift'
import { drawGiftCard } from './giftcard'
import { drawGoods } from './goods/index'
import { Sheet } from './sheet'
import { drawStore } from './store'

interface Genre {
  draw: (sheet: Sheet, slug: string) => string
  /** The size when none is asked for. */
  width: number
  height: number
}

/** The part of a portrait's name that doesn't change the face: a person looks the same in all their pictures. */
const faceless: Readonly<Record<string, RegExp>> = { avatar: /-\d+x\d+$/, escort: /-[\d.]+-\d+x\d+$/ }

const plain: Genre = { draw: drawArticle, width: 750, height: 420 }

/** The genre of each folder of the shop's pictures. */
const genres: Record<string, Genre> = {
  adv: { draw: drawAdvert, width: 750, height: 320 },
  article: plain,
  avatar: { draw: drawAvatar, width: 400, height: 400 },
  barcode: { draw: drawBarcode, width: 360, height: 150 },
  brand: { draw: drawBrand, width: 300, height: 300 },
  code: { draw: drawCode, width: 300, height: 300 },
  escort: { draw: drawEscort, width: 300, height: 400 },
  game: { draw: drawGame, width: 600, height: 800 },
  gift: { draw: drawGift, width: 300, height: 300 },
  giftcard: { draw: drawGiftCard, width: 690, height: 400 },
  goods: { draw: drawGoods, width: 800, height: 800 },
  nav: { draw: drawNavigation, width: 200, height: 200 },
  portrait: { draw: drawPortrait, width: 800, height: 800 },
  store: { draw: drawStore, width: 750, height: 500 },
}

/**
 * The picture stored at `path` ("upload/goods/red-mug.jpg"), as SVG. A side left out follows the proportions
 * in its name ("upload/adv/team-750x500.jpg"), else those of its genre.
 * The sizes of one picture ("red-mug_SMALL.jpg") show the same thing.
 */
export function drawPicture(path: string, size: { width?: number, height?: number } = {}): string {
  const parts = path.replace(/_(BIG|MID|SMALL)(?=\.\w+$)/, '').replace(/\.\w+$/, '').split('/').filter(Boolean)
  const folder = parts.slice(0, -1).findLast(part => part in genres)
  const genre = (folder && genres[folder]) || plain
  const slug = parts.at(-1) ?? ''
  const own = /-(\d+)x(\d+)$/.exec(slug)?.slice(1).map(Number) ?? [genre.width, genre.height]
  const shape = own[0]! / own[1]!
  const width = size.width ?? (size.height ? size.height * shape : own[0]!)
  const height = size.height ?? width / shape
  const sheet = new Sheet(slug.replace(faceless[folder ?? ''] ?? '', ''), width, height)
  return sheet.finish(genre.draw(sheet, slug))
}
