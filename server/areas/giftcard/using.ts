/** Ways to use a card: its money is credited to the balance, or its goods are ordered. */
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import type { Account } from '../member/members'
import { changeAccount } from '../memberaccount/ledger'
import { promotionKind } from '../order/promotions'
import { chosenOf, linesForOnePrice, type CheckoutForm } from '../ordercreate/basket'
import type { Seller } from '../ordercreate/checkouts'
import { create } from '../ordercreate/placing'
import { begin, calculate } from '../ordercreate/till'
import { mustBeOpen, ownCard } from './memberCards'
import { goodsIn, offerWith } from './offers'

shop.forMember('/giftcard/api/carduse/balanceuse', (form, member) => {
  const card = ownCard(form.number('member_card_id'), member)
  // The member's first request has credited the money already, but its answer got lost.
  if (card.credited) return
  const { holds, card_name } = offerWith(card.giftcard_id)
  if (!('cents' in holds)) return refuse('该礼品卡不能存入余额')
  mustBeOpen(card)
  card.credited = true
  changeAccount({
    member_id: member.member_id, account_type: 'balance', account_data: holds.cents, from_type: 'giftcard', remark: card_name, type_tag: card.member_card_id,
  })
})

function piecesFor(form: CheckoutForm, member: Account) {
  const card = ownCard(form.number('member_card_id'), member)
  const offer = offerWith(card.giftcard_id)
  if ('cents' in offer.holds) refuse('该礼品卡不能兑换商品')
  mustBeOpen(card)
  if (!('pick' in offer.holds)) return goodsIn(offer)
  const { pick, of } = offer.holds
  const chosen = chosenOf(of, form, 'goods_sku_list')
  return chosen.reduce((sum, { num }) => sum + num, 0) === pick ? chosen : refuse(`请选择${pick}件商品`)
}

/** The card pays for the goods, whatever they cost. Discounts, invoices and other extras don't apply. */
const seller: Seller = {
  plain: true,
  basketOf: (form, member) => linesForOnePrice(0, piecesFor(form, member)),
  info: () => ({ modules: [], invoice: undefined }),
  enrol: form => ({ type: 'giftcard', id: form.number('member_card_id') }),
}

shop.forMember('/giftcard/api/giftcardordercreate/payment', (form, member) => begin(form, member, seller))
shop.forMember('/giftcard/api/giftcardordercreate/calculate', (form, member) => calculate(form, member, seller))
shop.forMember('/giftcard/api/giftcardordercreate/create', create)

// The goods of a card are refunded all together, and then the card can be used again.
promotionKind('giftcard', { name: '礼品卡兑换', isWhole: true })
