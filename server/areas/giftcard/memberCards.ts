/** Gift cards that members have. Each can be used once: its money is credited, its goods are ordered, or a friend takes it. */
import { orderStatus } from '@/types/order'
import type { CardStatus, MemberGiftcard } from '@/types/giftcard'
import { days, newId, now } from '../../desk/clock'
import { control, glance } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { imageOf, nameOf } from '../goods/catalogue'
import { accountNamed, memberById, ownOf, type Account } from '../member/members'
import { allOrders } from '../order/book'
import { coverOf, factsOf, goodsIn, offerWith } from './offers'

/**
 * A card stores no status. `statusOf` works it out from `credited`, the orders and the clock, so a
 * closed order or a passing day changes it without a write here.
 */
export interface MemberCard {
  member_card_id: number
  member_id: number
  giftcard_id: number
  /** A path. */
  face: string
  /** The purchase that it comes from; 0 for none. */
  order_id: number
  /** Seconds; 0 never ends. */
  valid_time: number
  /** The member who gave it; 0 for none. */
  from_member_id: number
  /**
   * Marks a stored-value card as spent. Goods cards don't need it, because their order shows that
   * they were used.
   */
  credited?: boolean
  /** Set once a friend has taken the card. */
  given?: { to: number, blessing: string, time: number }
}

const held = remember(() => ({ cards: demoCards() }))

/** The first member has a card in each state, and a friend has the one that was given away. */
function demoCards(): MemberCard[] {
  // These are defaults for the first member's cards; `more` overrides them. Cards 3 and 4 are the
  // two sides of one gift: 1001 gave card 3 away, and 1003 has card 4 from it.
  const usual = { member_id: 1001, order_id: 0, valid_time: 0, from_member_id: 0 }
  const card = (member_card_id: number, giftcard_id: number, more: Partial<MemberCard>): MemberCard =>
    ({ ...usual, member_card_id, giftcard_id, face: coverOf(offerWith(giftcard_id)), ...more })
  return [
    card(1, 6, { credited: true }),
    card(2, 4, { valid_time: now() - days(3) }),
    card(3, 2, { order_id: 1, given: { to: 1003, blessing: '上次多亏你带飞', time: now() - days(2) } }),
    card(4, 2, { member_id: 1003, from_member_id: 1001 }),
    card(5, 2, { order_id: 1 }),
    card(6, 3, { from_member_id: 1002 }),
    card(7, 1, {}),
  ]
}

/**
 * The `!` only quiets the type checker: an unknown id gives undefined. Pass ids that come from a
 * stored record, as the gifts do, and use `ownCard` for ids that a member sends.
 */
export const cardNumbered = (id: number) => held.cards.find(({ member_card_id }) => member_card_id === id)!
const cardsOf = (member: Account) => ownOf(member, held.cards)
export const cardsFrom = (order_id: number) => held.cards.filter(card => card.order_id === order_id)

/**
 * The order of the spreads matters. The end worked out from the offer comes first, so a
 * `valid_time` given by the caller wins, and a gift keeps the giver's last day. With `valid` 30
 * the card ends 30 days from now; with 0 the `&&` yields 0, which never ends. The new id comes
 * last, so nothing overrides it.
 */
export function issue(card: Omit<MemberCard, 'member_card_id' | 'valid_time'> & { valid_time?: number }): MemberCard {
  const { valid } = offerWith(card.giftcard_id)
  const issued = { valid_time: valid && now() + days(valid), ...card, member_card_id: newId() }
  held.cards.push(issued)
  return issued
}

/** The order in which the card was redeemed. A closed one doesn't count: the card can be used again. */
const redemptionOf = ({ member_card_id }: MemberCard) => allOrders()
  .find(({ promotion, order_status }) => promotion?.type === 'giftcard' && promotion.id === member_card_id && order_status !== orderStatus.closed)

/**
 * Use comes before expiry: a card that was redeemed in time stays "used" after its last day. An
 * unused card is expired from the very second of `valid_time`.
 */
export function statusOf(card: MemberCard): CardStatus {
  if (card.credited || redemptionOf(card)) return 'used'
  return card.valid_time && card.valid_time <= now() ? 'expire' : 'to_use'
}

/** Refuses a card that was used or taken before, or has run out. */
export function mustBeOpen(card: MemberCard) {
  // Checked apart from the status, because `statusOf` knows nothing of gifts and would still call
  // a card that was given away "to_use".
  if (card.given) refuse('该礼品卡已被领取')
  const status = statusOf(card)
  if (status !== 'to_use') refuse(status === 'used' ? '该礼品卡已使用' : '该礼品卡已过期')
}

/**
 * Searches only the member's own cards, so somebody else's card is refused in the same words as
 * one that doesn't exist.
 */
export const ownCard = (id: number, member: Account) => cardsOf(member).find(({ member_card_id }) => member_card_id === id) ?? refuse('礼品卡不存在')

/**
 * Joins the offer's facts with the state of this one card. Missing partners become '' or 0, so a
 * card that was neither received, given nor redeemed still has every field.
 */
function recordOf(card: MemberCard): MemberGiftcard {
  const offer = offerWith(card.giftcard_id)
  const receiver = card.given && memberById(card.given.to)
  return {
    ...factsOf(offer), member_card_id: card.member_card_id, card_cover: card.face,
    card_goods_list: goodsIn(offer).map(({ ware, num }, place) =>
      ({ id: place + 1, sku_id: ware.sku.sku_id, sku_name: nameOf(ware), sku_image: imageOf(ware), total_num: num })),
    status: statusOf(card), valid_time: card.valid_time, is_allow_transfer: offer.keptBy ? 0 : 1, is_transfer: card.given ? 1 : 0,
    from_member_id: card.from_member_id, from_member_nickname: memberById(card.from_member_id)?.nickname ?? '',
    use_order_id: redemptionOf(card)?.order_id ?? 0,
    blessing: card.given?.blessing ?? '', to_member_nickname: receiver?.nickname ?? '', to_member_headimg: receiver?.headimg ?? '',
  }
}

shop.forMember('/giftcard/api/membercard/detail', (form, member) => recordOf(ownCard(form.number('member_card_id'), member)))

shop.forMember('/giftcard/api/membercard/lists', (form, member) => {
  const [status, given, order_id] = [form.text('status'), form.text('is_transfer'), form.number('order_id')]
  // New cards are added at the end, so reversing puts the newest first. Each filter lets every
  // card pass when its field is empty.
  const found = cardsOf(member).reverse()
    .filter(card => !order_id || card.order_id === order_id)
    .filter(card => !given || Number(given) === (card.given ? 1 : 0))
    .filter(card => form.text('source') !== 'gift' || card.from_member_id)
    .filter(card => !status || status === 'all' || status === statusOf(card))
  // Latest gift first. Cards that weren't given away count as time 0 and go to the end, where they
  // keep their newest-first order, as the sort is stable.
  if (form.text('order') === 'transfer_time') found.sort((one, other) => (other.given?.time ?? 0) - (one.given?.time ?? 0))
  return pageOf(found.map(recordOf), form)
})

glance('giftcard', 'Gift cards that members have, the newest first.', () =>
  held.cards.map(card => ({ ...card, card_name: offerWith(card.giftcard_id).card_name, status: statusOf(card) })).reverse())

// Goes through `offerWith`, not `offerOnSale`, so cards that are no longer sold can be issued too.
control('giftcard/issue', 'Gives a member a gift card, free of charge.', { account: 'user', giftcard_id: 1 }, ({ account, giftcard_id }) =>
  issue({ member_id: accountNamed(account).member_id, giftcard_id, face: coverOf(offerWith(giftcard_id)), order_id: 0, from_member_id: 0 }))
