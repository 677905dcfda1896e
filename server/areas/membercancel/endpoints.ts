/*
 * Serves what a member needs to give up an account: the settings, the agreement, a summary of what
 * the account still holds, and the application itself. The summary is gathered from coupons,
 * orders and commissions on each request and changes nothing. The state of an application lives in
 * ./applications, to which the last three endpoints pass on their calls. Config, agreement and
 * info are registered for anyone, the others for members.
 */
import { orderStatus, type OrderStatus } from '@/types/order'
import { moneyText } from '../../desk/money'
import { refuse } from '../../desk/refusal'
import { LOGIN_ENDED, shop } from '../../desk/shop'
import { couponsOf, isExpired, isUsed } from '../coupon/coupons'
import { commissionsFor } from '../fenxiao/commissions'
import { sumOf } from '../fenxiao/withdrawals'
import { heldBy } from '../memberaccount/ledger'
import { recordOf } from '../member/members'
import { allOrders } from '../order/book'
import { isBeingRefunded } from '../order/record'
import { applicationOf, apply, withdraw } from './applications'

shop.forAnyone('/membercancel/api/membercancel/config', () => ({ is_enable: 1 as const, is_audit: 1 as const }))

// The content is HTML, unlike the title.
shop.forAnyone('/membercancel/api/membercancel/agreement', () => ({
  title: '账号注销协议',
  content: '<p>在您申请注销账号之前，请仔细阅读以下内容。注销是不可恢复的操作，建议您先备份与账号有关的信息。</p>'
    + '<p><strong>一、注销的条件</strong></p><ul><li>账号内没有待发货、待收货或退款中的订单；</li><li>账号没有正在处理的投诉或纠纷；</li><li>余额和佣金已提现完毕。</li></ul>'
    + '<p><strong>二、注销的后果</strong></p><ul><li>您将无法再登录或使用此账号；</li><li>个人资料、积分、余额、优惠券和会员权益将被清空；</li>'
    + '<li>历史订单和评价将无法找回。</li></ul>'
    + '<p><strong>三、审核</strong></p><p>申请提交后由平台审核。审核通过前，您可以随时撤销申请。注销完成后，原手机号可以重新注册。</p>',
}))

// Sums up the account for the member to look at before applying. The numbers inform only: `apply`
// checks nothing but whether an application is already under review.
shop.forMember('/membercancel/api/membercancel/accountInfo', (_, member) => {
  const { point, balance, balance_money, is_fenxiao } = recordOf(member)
  const orders = allOrders().filter(order => order.member_id === member.member_id)
  // Counts the member's orders that have any of the given statuses.
  const count = (...statuses: OrderStatus[]) => orders.filter(({ order_status }) => statuses.includes(order_status)).length
  // Coupons count only while they are neither used nor expired. The two fenxiao fields are present
  // only if is_fenxiao is set, because spreading 0 adds nothing; their order count leaves out
  // commissions that are settled or taken back.
  return {
    member_info: { point, balance, balance_money, is_fenxiao },
    member_coupon_count: couponsOf(member).filter(coupon => !isUsed(coupon) && !isExpired(coupon)).length,
    order_pay_count: count(orderStatus.paid),
    order_delivery_count: count(orderStatus.sent),
    order_refund_count: orders.filter(isBeingRefunded).length,
    ...is_fenxiao && {
      fenxiao_info: { account: moneyText(heldBy(member, 'commission')), account_withdraw_apply: moneyText(sumOf(member, 1, 2)) },
      fenxiao_order_count: commissionsFor(member).filter(({ settled, back }) => !settled && !back).length,
    },
  }
})

shop.forMember('/membercancel/api/membercancel/apply', (_, member) => apply(member))

shop.forMember('/membercancel/api/membercancel/cancelApply', (_, member) => withdraw(member))

// The old login of a deleted account still gets this answer, and no other.
shop.forAnyone('/membercancel/api/membercancel/info', (_, visitor) => applicationOf(visitor ?? refuse('请先登录', LOGIN_ENDED)) ?? null)
