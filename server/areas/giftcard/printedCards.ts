/** Gift cards that were sold on paper. A member who has the number and the password can activate one. */
import { control, glance } from '../../desk/controls'
import { digits } from '../../desk/digits'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { issue, type MemberCard } from './memberCards'
import { coverOf, offerWith } from './offers'

interface PrintedCard {
  giftcard_id: number
  card_no: string
  card_cdk: string
  /** The member's card that it became when it was activated. */
  owner?: MemberCard
}

function print(giftcard_id: number): PrintedCard {
  return { giftcard_id, card_no: `TVK${digits(10)}`, card_cdk: digits(8) }
}

/**
 * Starts with four cards: two of offer 1, one of offer 3 and one of offer 2.
 */
const press = remember(() => ({ cards: [1, 1, 3, 2].map(print) }))

shop.forMember('/giftcard/api/activate/activate', (form, member) => {
  // Number and password must both match. Otherwise the answer is null, which doesn't tell which of
  // them was wrong.
  const card = press.cards.find(({ card_no, card_cdk }) => card_no === form.text('card_no') && card_cdk === form.text('card_cdk'))
  if (!card) return null
  if (card.owner && card.owner.member_id !== member.member_id) refuse('该卡已被激活')
  const { giftcard_id } = card
  // Issues a card only the first time; when the same member asks again, they get the id of the
  // card they already have. `issue` counts the validity from now, so it runs from activation, not
  // from printing.
  card.owner ??= issue({ member_id: member.member_id, giftcard_id, face: coverOf(offerWith(giftcard_id)), order_id: 0, from_member_id: 0 })
  return card.owner.member_card_id
})

glance('giftcard/printed', 'Numbers and passwords of gift cards that were sold on paper.', () =>
  press.cards.map(card => ({ ...card, card_name: offerWith(card.giftcard_id).card_name })))

control('giftcard/print', 'Makes one more gift card on paper. Returns its number and password.', { giftcard_id: 1 }, ({ giftcard_id }) => {
  // Looks the offer up first, so an unknown id is refused before anything is printed.
  const card = print(offerWith(giftcard_id).giftcard_id)
  press.cards.push(card)
  return card
})
