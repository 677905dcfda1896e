import type { UsableCoupon } from '@/types/checkout'
import { moneyText } from '../../desk/money'
import { shop } from '../../desk/shop'
import { chainSeller } from '../jielong/selling'
import type { CheckoutForm } from './basket'
import { checkoutWith, choiceIn, usual } from './checkouts'
import { quote } from './quote'
import { openTill } from './till'

const sellerOf = (form: CheckoutForm) => form.number('jielong_id') ? chainSeller : usual
openTill('', {
  basketOf: (form, member) => sellerOf(form).basketOf(form, member),
  enrol: (form, member) => sellerOf(form).enrol?.(form, member),
})

/** The checkouts of all sellers ask here. */
shop.forMember('/api/ordercreate/getcouponlist', (form, member): UsableCoupon[] => {
  const choice = choiceIn(form, member, checkoutWith(form.text('order_key'))?.seller)
  return quote(choice).coupons.map(coupon => ({
    coupon_id: coupon.coupon_id, coupon_name: coupon.coupon_name, type: coupon.shared ? 'divideticket' : coupon.type, at_least: moneyText(coupon.at_least), end_time: coupon.end_time,
    ...coupon.type === 'reward' ? { money: moneyText(coupon.off) } : { discount: coupon.off, discount_limit: moneyText(coupon.most) },
  }))
})

shop.forAnyone('/api/order/transactionagreement', () => ({
  title: '购买协议',
  content: '<p><strong>一、下单与付款</strong></p><p>提交订单后请在 30 分钟内付款，超时订单会自动关闭，占用的优惠券和积分随即退回。</p>'
    + '<p><strong>二、发货与自提</strong></p><p>16:00 前付款的实物商品当天发出；门店自提请凭提货码，在所选时间到店。</p>'
    + '<p><strong>三、虚拟商品与陪玩</strong></p><p>点券、卡密一经展示不支持退换；服务类商品未使用前、陪玩师接单前，都可申请退款。</p>'
    + '<p><strong>四、售后</strong></p><p>签收次日起 7 天内，商品完好可申请退货退款，来回运费由责任方承担。</p>',
}))
