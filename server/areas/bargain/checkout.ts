/** The checkout of a cut. Only the member who has begun it can buy, at the price that it has reached. */
import { refuse } from '../../desk/refusal'
import { ownOf, type Account } from '../member/members'
import { promotionKind } from '../order/promotions'
import type { CheckoutForm } from '../ordercreate/basket'
import { openTill } from '../ordercreate/till'
import { activityWith, isRunning } from './activities'
import { allCuts, orderOf, priceNow, statusOf, stockIn, wareOf, type Cut } from './cuts'

const cutIn = (form: CheckoutForm, member: Account) => form.pick('launch_id', ownOf(member, allCuts()))

function mustBeSold(cut: Cut) {
  const activity = activityWith(cut.bargain_id)
  const status = statusOf(cut)
  if (orderOf(cut)) refuse('您已下单，请到订单中查看')
  if (!isRunning(activity)) refuse('活动已结束')
  if (status === 2) refuse('砍价已结束')
  if (status === 0 && !activity.sellsEarly) refuse('砍至最低价后才能购买')
  if (status === 0 && stockIn(activity, wareOf(cut)) <= 0) refuse('商品已售罄')
}

openTill('/bargain', {
  basketOf(form, member) {
    const cut = cutIn(form, member)
    mustBeSold(cut)
    // The usual stock isn't checked, since it leaves out the piece that may be kept for this member.
    return [{ ware: wareOf(cut), num: 1, form_data: '', price: priceNow(cut) }]
  },
  info: (form, member) => ({ bargain_info: { launch_id: cutIn(form, member).launch_id } }),
  enrol: (form, member) => ({ type: 'bargain', id: cutIn(form, member).launch_id }),
})

promotionKind('bargain', { name: '砍价' })
