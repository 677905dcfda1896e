/** The links of the member centre, beside the member's own records. */
import type { DiyData, DiyGraphicNavEntry, DiyMemberMyOrderEntry } from '@/types/diy'
import { glyph, links, navEntry, to, widget } from './blocks'

function shortcut(title: string, name: string) {
  const { icon, style } = glyph(name, '#f4391c')
  return { title, icon, style: { ...style, fontSize: 90 } }
}

export const myOrders = (fields: Partial<DiyMemberMyOrderEntry> = {}) => widget<DiyMemberMyOrderEntry>('MemberMyOrder', {
  style: 1, componentBgColor: '#ffffff',
  icon: {
    waitPay: shortcut('待付款', 'wallet-3-line'), waitSend: shortcut('待发货', 'inbox-archive-line'), waitConfirm: shortcut('待收货', 'truck-line'),
    waitUse: shortcut('待使用', 'coupon-3-line'), refunding: shortcut('退款', 'refund-2-line'),
  },
  ...fields,
})

export const memberCentre: DiyData = {
  global: { title: '我的', openBottomNav: true },
  value: [
    widget<DiyGraphicNavEntry>('GraphicNav', { mode: 'graphic', rowCount: 4, imageSize: 40, list: [navEntry('bundle', to('我的订单', '/pages_tool/order/list'))] }),
    myOrders(),
    widget<DiyGraphicNavEntry>('GraphicNav', {
      showStyle: 'fixed', mode: 'graphic', rowCount: 4, pageCount: 1, imageSize: 40, componentBgColor: '#ffffff',
      list: [
        navEntry('coupon', to('我的优惠券', '/pages_tool/member/coupon')), navEntry('heart', to('我的收藏', '/pages_tool/member/collection')),
        navEntry('address', to('收货地址', '/pages_tool/member/address')), navEntry('points', links.points),
        navEntry('group', to('我的拼单', '/pages_promotion/pintuan/my_spell')), navEntry('gift', to('我的拼团返利', '/pages_promotion/pinfan/my_rebate')),
        navEntry('cut', to('我的砍价', '/pages_promotion/bargain/my_bargain')), navEntry('presale', to('我的预售', '/pages_promotion/presale/order_list')),
        navEntry('sign', to('我的预约', '/pages_promotion/cardservice/service_goods/my_reserve_list')),
        navEntry('coupon', to('我的次卡', '/pages_promotion/cardservice/card/my_card')),
        navEntry('giftcard', to('我的礼品卡', '/pages_promotion/giftcard/member')),
        navEntry('escort', to('分销中心', '/pages_promotion/fenxiao/index')), navEntry('surprise', to('我的盲盒', '/pages_promotion/blindbox/my_box')),
        navEntry('halves', to('我的瓜分券', '/pages_promotion/divideticket/my_guafen')), navEntry('packet', to('我的红包', '/pages_tool/hongbao/my_hongbao')),
      ],
    }),
  ],
}
