/** Gift cards that members give to friends. */
import { randomBytes } from 'node:crypto'
import { now } from '../../desk/clock'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { drawnFor } from '../goods/posters'
import { accountWith } from '../member/members'
import { cardNumbered, issue, mustBeOpen, ownCard } from './memberCards'
import { offerWith } from './offers'

interface Gift {
  no: string
  member_card_id: number
  blessing: string
}

const desk = remember(() => ({ gifts: [] as Gift[] }))

const giftWith = (no: string) => desk.gifts.find(gift => gift.no === no) ?? refuse('礼品卡不存在')

/** Anybody who has the number may take the card, so it must be impossible to guess. Links have a "-" after it, so it contains none. */
shop.forMember('/giftcard/api/membercard/blessing', (form, member) => {
  const card = ownCard(form.number('member_card_id'), member)
  if (offerWith(card.giftcard_id).keptBy) refuse('该礼品卡不能赠送')
  mustBeOpen(card)
  const no = randomBytes(12).toString('hex')
  desk.gifts.push({ no, member_card_id: card.member_card_id, blessing: form.text('blessing').slice(0, 50) })
  return no
})

shop.forMember('/giftcard/api/membercard/poster', (form, member) => {
  const { no, source_member } = form.json('qrcode_param')
  const { member_card_id, blessing } = giftWith(String(no))
  const card = ownCard(member_card_id, member)
  const title = `${member.nickname} 送您「${offerWith(card.giftcard_id).card_name}」`
  const inviter = Number(source_member)
  const query = { no: String(no), ...inviter && { source_member: inviter } }
  return drawnFor(form, { image: card.face, isCard: true, title, line: { words: blessing } }, query)
})

shop.forAnyone('/giftcard/api/transfer/blessingdetail', (form, visitor) => {
  const { member_card_id, blessing } = giftWith(form.text('no'))
  const card = cardNumbered(member_card_id)
  // A card that can't be taken any more is refused here already, so that no guest logs in for it.
  if (!card.given) mustBeOpen(card)
  const giver = accountWith(card.member_id)
  return {
    card_name: offerWith(card.giftcard_id).card_name, card_cover: card.face, blessing, member_nickname: giver.nickname, member_headimg: giver.headimg,
    is_self: giver === visitor ? 1 : 0, is_transfer: card.given ? 1 : 0,
  }
})

/** Gives the card to the friend who takes it: they get a card of their own, which they can give away again. */
shop.forMember('/giftcard/api/transfer/transfer', (form, member) => {
  const { member_card_id, blessing } = giftWith(form.text('no'))
  const card = cardNumbered(member_card_id)
  if (card.given?.to === member.member_id) return
  if (card.member_id === member.member_id) refuse('不能领取自己送出的礼品卡')
  mustBeOpen(card)
  card.given = { to: member.member_id, blessing, time: now() }
  const { giftcard_id, face, valid_time } = card
  issue({ member_id: member.member_id, giftcard_id, face, valid_time, order_id: 0, from_member_id: card.member_id })
})
