/** An escort in an advert: the portrait, and below it name and price. The price is part of the picture's name. */
import { drawAvatar } from './avatar'
import { box, type Sheet } from './sheet'
import { drawOffer } from './slogans'

export function drawEscort(sheet: Sheet, slug: string): string {
  const { w, h } = sheet
  const offer = drawOffer(slug, w, h)
  return offer ? drawAvatar(sheet.upper(h - 84), slug) + box(0, h - 84, w, 84, 0, '#f7f8fa') + offer : drawAvatar(sheet, slug)
}
