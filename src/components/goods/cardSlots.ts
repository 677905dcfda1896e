import type { GoodsListItem } from '@/types/goods'

type Part = (slot: { goods: GoodsListItem }) => unknown

/** What a list draws itself on each of its cards. */
export interface CardSlots {
  /** Over the picture, in place of the label of the goods. */
  corner?: Part
  /** Below the name. */
  label?: Part
  price?: Part
  /** In place of the cart button. */
  control?: Part
}

/** For whoever hands them on. */
export const partsOf = (slots: CardSlots) => Object.keys(slots) as (keyof CardSlots)[]
