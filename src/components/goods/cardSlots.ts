import type { GoodsListItem } from '@/types/goods'

type Part = (slot: { goods: GoodsListItem }) => unknown

/** The parts of a card that a list can draw itself. */
export interface CardSlots {
  /** Over the picture, in place of the label of the goods. */
  corner?: Part
  /** Below the name. */
  label?: Part
  price?: Part
  /** In place of the cart button. */
  control?: Part
}

/** The slots that are filled, for components that hand them on. */
export const partsOf = (slots: CardSlots) => Object.keys(slots) as (keyof CardSlots)[]
