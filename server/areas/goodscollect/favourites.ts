import { goodsById } from '../goods/catalogue'
import type { Goods } from '../goods/listing'
import { ownOf, type Account } from '../member/members'
import { remember } from '../../desk/memory'

const favourites = remember(() => ({
  /** The newest first. */
  kept: [{ member_id: 1001, goods_id: 103 }, { member_id: 1001, goods_id: 141 }, { member_id: 1001, goods_id: 108 }],
}))

export const favouritesOf = (member: Account) => ownOf(member, favourites.kept).flatMap(({ goods_id }) => goodsById(goods_id) ?? [])

export function keepFavourite({ goods_id }: Goods, { member_id }: Account) {
  favourites.kept.unshift({ member_id, goods_id })
}

export function dropFavourite(goodsId: number, { member_id }: Account) {
  favourites.kept = favourites.kept.filter(kept => kept.member_id !== member_id || kept.goods_id !== goodsId)
}
