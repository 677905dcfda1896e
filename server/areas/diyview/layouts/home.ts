/** The home page as the shop has decorated it. */
import type {
  DiyData, DiyGoodsBrandEntry, DiyGraphicNavEntry, DiyHorzBlankEntry, DiyImageAdsEntry, DiyNoticeEntry, DiyRubikCubeEntry, DiySearchEntry,
  DiyTopCategoryEntry,
} from '@/types/diy'
import { goodsById } from '../../goods/catalogue'
import { shelves } from '../../goodscategory/shelves'
import { games } from '../../goodscategory/games'
import { site } from '../../site/site'
import { themeColour } from '../../site/theme'
import { articles, glyph, goodsList, links, navEntry, notes, picture, tabbedGoods, title, to, widget } from './blocks'

const nameOf = (path: string) => path.slice('upload/'.length, -'.jpg'.length)

const game = (index: number, shape: string) => {
  const { category_id, category_name, image } = games[index]!
  return picture(`${nameOf(image)}-${shape}`, to(category_name, `${links.goods.wap_url}?category_id=${category_id}`))
}

/** An escort's portrait with the price of half an hour. */
const escort = (id: number) => {
  const { goods_name, images, skus } = goodsById(id)!
  const price = skus[0]!.cents / 100
  const name = nameOf(images[0]!).replace('avatar/', 'escort/')
  return picture(`${name}-${price}-300x426`, to(`${goods_name} ¥${price}/半小时`, `/pages_tool/goods/detaildl?goods_id=${id}`))
}

const shelf = (name: keyof typeof shelves) => to(name, `${links.goods.wap_url}?category_id=${shelves[name]}`)

const shelfWords: Record<string, string> = {
  数码外设: '装备升级', 零食补给: '开黑续命', 玩偶手办: '抱抱解压', 潮流穿搭: '队友同款', 生活好物: '小确幸', 卡券服务: '即买即用',
}

export const home = (): DiyData => ({
  global: {
    title: site.site_name,
    navBarSwitch: 1, navStyle: 2, topNavImg: site.logo_square, topNavColor: '#ffffff', textNavColor: '#303133',
    pageBgColor: '#ffffff',
    popWindow: { ...picture('adv/gift-box-580x760', links.coupons), count: 1 },
    openBottomNav: true,
  },
  value: [
    widget<DiySearchEntry>('Search', {
      positionWay: 'fixed', searchStyle: 1, title: '搜索好物', textColor: '#606266', textAlign: 'left', borderType: 2,
      pageBgColor: '#ffffff', elementBgColor: '#f4f5f7', margin: { top: 4, bottom: 8, both: 12 },
    }),
    widget<DiyTopCategoryEntry>('TopCategory', {
      title: '推荐', componentBgColor: '#ffffff', selectColor: themeColour(), noColor: '#606266', moreColor: '#606266', goodsTag: 'default',
    }),
    widget<DiyImageAdsEntry>('ImageAds', {
      interval: 4000, indicatorColor: '#ffffff', carouselStyle: 'line',
      list: [
        picture('adv/play-together-750x360', links.companions),
        picture('adv/headphones-750x360', links.seckill),
        picture('adv/team-night-750x360', links.groups),
      ],
    }),
    widget<DiyGraphicNavEntry>('GraphicNav', {
      showStyle: 'pageSlide', mode: 'graphic', rowCount: 5, pageCount: 2, imageSize: 44, aroundRadius: 22,
      font: { size: 12, color: '#303133' }, carousel: { type: 'straightLine' }, componentBgColor: '#ffffff',
      list: [
        navEntry('escort', links.companions), navEntry('chat', links.publish, '新'), navEntry('rank', links.ranking),
        navEntry('coupon', links.coupons), navEntry('sale', links.seckill, '抢'),
        navEntry('sign', links.signIn), navEntry('points', links.points), navEntry('digital', shelf('数码外设')),
        navEntry('snack', shelf('零食补给')), navEntry('fashion', shelf('潮流穿搭')),
        navEntry('group', links.groups), navEntry('gift', links.rebates), navEntry('cut', links.cuts),
        navEntry('bundle', links.bundle), navEntry('chain', links.chain),
        navEntry('mall', links.several), navEntry('star', links.topics), navEntry('presale', links.presales), navEntry('giftcard', links.giftcards),
        navEntry('surprise', links.blindboxes), navEntry('halves', links.splitCoupons), navEntry('packet', links.splitPackets),
        navEntry('invite', links.invitation), navEntry('vip', links.member), navEntry('store', links.stores),
        navEntry('calendar', links.reservations), navEntry('coupon', links.serviceCards), navEntry('help', links.help), navEntry('all', links.category),
      ],
    }),
    title('人气游伴', '', links.companions),
    widget<DiyRubikCubeEntry>('RubikCube', {
      mode: 'row1-of4', imageGap: 8, topElementAroundRadius: 10, bottomElementAroundRadius: 10,
      list: [302, 315, 310, 319].map(escort),
    }),
    widget<DiyNoticeEntry>('Notice', {
      sources: 'initial', count: 5, scrollWay: 'upDown', iconType: 'icon', ...glyph('megaphone-fill', themeColour()),
      componentBgColor: '#f7f8fa', textColor: '#606266', fontSize: 13,
    }),
    widget<DiyRubikCubeEntry>('RubikCube', {
      mode: 'row1-lt-of2-rt', imageGap: 8, topElementAroundRadius: 12, bottomElementAroundRadius: 12,
      list: [picture('adv/companion-voice-400x400', links.companions), picture('adv/coupon-card-400x190', links.coupons), picture('adv/gamepad-400x190', links.goods)],
    }),
    title('热门游戏', '', links.category),
    widget<DiyRubikCubeEntry>('RubikCube', {
      mode: 'row1-of3', imageGap: 8, topElementAroundRadius: 12, bottomElementAroundRadius: 12,
      list: [game(0, '300x400'), game(1, '300x400'), game(2, '300x400')],
    }),
    widget<DiyRubikCubeEntry>('RubikCube', {
      mode: 'row1-of3', imageGap: 8, topElementAroundRadius: 12, bottomElementAroundRadius: 12,
      list: [game(3, '300x400'), game(4, '300x400'), game(6, '300x400')],
    }),
    widget<DiyImageAdsEntry>('ImageAds', { list: [picture('adv/trophy-750x180', links.ranking)] }),
    title('精选好物', '', links.goods),
    goodsList('row1-of3', {
      sources: 'diy', goodsId: [103, 106, 151, 153, 143, 152], nameLineMode: 'single',
      priceStyle: { mainControl: true, lineControl: false }, btnStyle: { control: false }, ornament: { type: 'stroke', color: '#eef0f3' },
    }),
    title('人气品牌', '', to('人气品牌', '/pages_tool/goods/brand')),
    widget<DiyGoodsBrandEntry>('GoodsBrand', { sources: 'initial', count: 8, style: 'style-1', componentBgColor: '#f7f8fa', elementAngle: 'round', topElementAroundRadius: 8, bottomElementAroundRadius: 8 }),
    title('新手攻略', '', links.articles),
    articles({ elementBgColor: '#f7f8fa' }),
    notes({ contentBgColor: '#f7f8fa' }),
    tabbedGoods({
      count: 10,
      list: [
        { title: '猜你喜欢', desc: '为你挑选', sources: 'initial' },
        ...Object.entries(shelves).map(([title, categoryId]) => ({ title, desc: shelfWords[title], sources: 'category', categoryId })),
      ],
    }),
    widget<DiyHorzBlankEntry>('HorzBlank', { height: 10 }),
  ],
})
