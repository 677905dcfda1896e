/** Adverts, by the position that shows them. */
import type { DiyLink } from '@/types/navigation'
import type { AdvertPosition } from '@/types/site'
import { shop } from '../../desk/shop'

const to = (title: string, wap_url: string): DiyLink => ({ name: 'MARKETING_LINK', title, wap_url, parent: 'MARKETING_LINK' })

const companions = to('找游伴', '/pages/goods/category')
const pintuan = to('好友拼团', '/pages_promotion/pintuan/list')
const points = to('积分商城', '/pages_promotion/point/list')
const coupons = to('领券中心', '/pages_tool/goods/coupon')
const ownBlindboxes = to('我的盲盒', '/pages_promotion/blindbox/my_box')

/** Each advert's picture is named after its position and place. The first one mostly stands on the page it would lead to, so it has no link. */
const positions: Record<string, (DiyLink | undefined)[]> = {
  QX_ARTICLE: [companions],
  QX_BRAND: [undefined, coupons],
  QX_TOPIC: [undefined, pintuan],
  QX_SECKILL: [undefined, pintuan],
  QX_PRESALE: [undefined],
  QX_GROUPBUY: [undefined],
  QX_BARGAIN: [undefined, pintuan],
  QX_PINTUAN: [undefined, coupons],
  QX_PINFAN: [undefined],
  QX_GIFTCARD: [undefined],
  QX_CARD: [undefined],
  QX_BLINDBOX: [ownBlindboxes, points],
}

shop.forAnyone('/api/adv/detail', (form): AdvertPosition => {
  const keyword = form.text('keyword')
  return {
    keyword,
    adv_list: (positions[keyword] ?? []).map((link, i) => ({
      adv_image: `upload/adv/${keyword.slice(3).toLowerCase()}-${i + 1}.jpg`,
      adv_url: link ? JSON.stringify(link) : '',
    })),
  }
})
