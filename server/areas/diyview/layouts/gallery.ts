/** Every widget in each of its styles, with the odd ones that a layout may hold. */
import type {
  DiyBargainEntry, DiyComponentValue, DiyData, DiyFloatBtnEntry, DiyGoodsBrandEntry, DiyGraphicNavEntry, DiyHorzBlankEntry, DiyHorzLineEntry,
  DiyHotAreaEntry, DiyImageAdsEntry, DiyMemberInfoEntry, DiyNoticeEntry, DiyQuickNavEntry, DiyRubikCubeEntry, DiySearchEntry, DiyStoreEntry,
  DiyTextEntry, DiyTopCategoryEntry,
} from '@/types/diy'
import { activityGoods, articles, glyph, goodsList, links, navEntry, notes, picture, recommended, tabbedGoods, title, to, widget } from './blocks'
import { myOrders } from './memberCentre'

/**
 * A heading between two groups of widgets. `title` demands a link, but the new `more` object
 * replaces the one that would hold it, so the category link passed here never reaches the layout.
 */
const caption = (text: string) => title(text, '', links.category, { style: 'style-8', more: { isShow: false } })

/**
 * One title for each number from 0 to 16, named after its style so that it can be told apart on
 * the page. `Array.from` passes the index as the second argument; the first is undefined. Each
 * gets the same colours, icon and backgrounds, whether or not its style makes use of them, so that
 * differences come from the style alone. A further style needs just a larger length.
 */
const textStyles = Array.from({ length: 17 }, (_, style) => title(`款式 ${style}`, '为你挑选', links.articles, {
  style: `style-${style}`, fontSize: 16, textColor: '#d23118', componentBgColor: '#ffffff', backgroundColor: '#fff1ec', componentAngle: 'round',
  subTitle: { text: '为你挑选', color: '#000000', fontSize: 12, icon: 'icondiy icon-system-fire-fill', bgColor: '#fff1ec' },
}))

/**
 * Pairs each shape with the picture at the same index. `cube('row1-of2', '400x300', '400x300')`
 * asks for "adv/play-400x300" and "goods/headset-400x300", and `picture` reads width and height
 * back from those names. There are four pictures, so a fifth shape would ask for a file called
 * "undefined-…". The number of shapes has to fit the mode, which nothing here checks. A picture
 * must exist in each size that is used at its place.
 */
const cube = (mode: string, ...shapes: string[]): DiyRubikCubeEntry => widget<DiyRubikCubeEntry>('RubikCube', {
  mode, imageGap: 5, topElementAroundRadius: 6, bottomElementAroundRadius: 6,
  list: shapes.map((shape, index) => picture(`${['adv/play', 'goods/headset', 'game/galaxy-orbit', 'goods/plush-cat'][index]}-${shape}`, links.goods)),
})

/**
 * Six entries against a `rowCount` of 4, so that they don't fit into one row. They cover the forms
 * an entry can take: a picture with a label, pictures without one, an icon, and an entry of type
 * "img" that has no picture at all and a long name. `type` sets the carousel's dots and also
 * decides the ornament: "circle" brings a shadow, while "hide" and "straightLine" bring a stroke.
 */
const nav = (showStyle: DiyGraphicNavEntry['showStyle'], mode: DiyGraphicNavEntry['mode'], type: string) => widget<DiyGraphicNavEntry>('GraphicNav', {
  showStyle, mode, rowCount: 4, pageCount: 1, imageSize: 40, aroundRadius: 12, font: { size: 13, weight: 'normal', color: '#303133' }, carousel: { type },
  componentBgColor: '#ffffff', ornament: { type: type === 'circle' ? 'shadow' : 'stroke', color: '#e4e6ea' },
  list: [
    navEntry('escort', links.companions, '热'), navEntry('coupon', links.coupons), navEntry('sale', links.seckill), navEntry('gift', links.points),
    { title: '图标', link: links.help, iconType: 'icon', ...glyph('customer-service-2-fill', '#ffb84d', '#f4391c') },
    { title: '没有图片的长名称', link: links.live, iconType: 'img' },
  ],
})

/**
 * Notices written into the layout itself, as `sources` is "diy"; the gallery also has one that
 * loads the shop's. The first title gets an empty link and the later ones lead to the list of
 * notices. A call with a single title, such as "短公告", therefore tests a notice that leads nowhere,
 * and a call with two tests both cases.
 */
const notice = (scrollWay: string, titles: string[]) => widget<DiyNoticeEntry>('Notice', {
  sources: 'diy', scrollWay, iconType: 'img', imageUrl: 'upload/nav/message.png', componentBgColor: '#ffffff', textColor: '#303133', fontSize: 14,
  list: titles.map((text, index) => ({ title: text, link: index ? links.notices : {} })),
})

/**
 * The number of the style is also put in the placeholder text, so that the styles can be told
 * apart. `fields` comes last: the second box of style 3 replaces the title, and switches to an
 * icon by passing `iconType` with a glyph, while the unused `imageUrl` stays in the entry. An
 * empty `pageBgColor` is a value too and replaces the red default.
 */
const search = (searchStyle: number, fields: Partial<DiySearchEntry> = {}) => widget<DiySearchEntry>('Search', {
  searchStyle, title: `搜索款式 ${searchStyle}`, textColor: '#606266', textAlign: 'left', borderType: 2, elementBgColor: '#ffffff', pageBgColor: '#f4391c',
  iconType: 'img', imageUrl: 'upload/nav/mall.png', searchLink: links.goods, ...fields,
})

/**
 * Five chips, each a different case: a picture, text alone, an icon, the type "img" with an icon
 * name but no picture, and a link that holds a phone number instead of a page. The `map` gives
 * them all the same text and background colours, so these needn't be repeated in each chip.
 * `fields` varies only the frame around them, and a `list` passed there would replace all five.
 */
const quickNav = (fields: Partial<DiyQuickNavEntry>) => widget<DiyQuickNavEntry>('QuickNav', {
  list: [
    { title: '店铺笔记', iconType: 'img', imageUrl: 'upload/nav/gift.png', link: links.notes }, { title: '只有文字', link: links.articles },
    { title: '公告', iconType: 'icon', ...glyph('megaphone-fill', '#f4391c'), link: links.notices },
    { title: '默认图片', iconType: 'img', icon: 'x', link: links.help }, { title: '拨打电话', link: { name: 'MOBILE', title: '拨打电话', mobile: '057188001234' } },
  ].map(chip => ({ ...chip, textColor: '#303133', bgColorStart: '#eef0f4' })),
  ...fields,
})

/**
 * Buttons alternate by index: even places show the picture of that name, odd ones an icon, whose
 * name is ignored. `floating(2, 130, 'gift', '')` thus makes the gift picture followed by the
 * icon, and the empty string merely adds a place. The explicit `margin: undefined` is needed,
 * since it overrides the margin that `widget` would set, and JSON then leaves the field out.
 * Positions are numbers or text because the gallery also tries empty ones.
 */
const floating = (bottomPosition: number | string, btnBottom: number | string, ...names: string[]) => widget<DiyFloatBtnEntry>('FloatBtn', {
  bottomPosition, btnBottom, imageSize: 40, margin: undefined,
  list: names.map((name, index) => index % 2
    ? { iconType: 'icon', ...glyph('customer-service-2-fill', '#f4391c'), link: links.help }
    : { iconType: '', imageUrl: `upload/nav/${name}.png`, link: links.coupons }),
})

/**
 * Defaults come in three layers: those of `activityGoods`, then the style, background and heading
 * set here, then `fields`. Each layer replaces whole objects. `{ titleStyle: { isShow: false } }`
 * therefore leaves nothing of the heading's texts and colours, and a caller who passes a
 * `btnStyle` must repeat `control` and the text, as "去砍价" is lost with the rest.
 */
const bargain = (template: DiyBargainEntry['template'], style: string, fields: Partial<DiyBargainEntry> = {}) =>
  activityGoods<DiyBargainEntry>('Bargain', template, '去砍价', {
    style, componentBgColor: '#ffffff',
    titleStyle: {
      isShow: true, style: 'style-1', bgColorStart: '#ffe9df', bgColorEnd: '#ffd5c4', leftStyle: 'text', leftText: '疯狂砍价', fontSize: 16,
      textColor: '#d23118', fontWeight: true, more: '更多', moreColor: '#8a3a26', moreFontSize: 12,
    },
    ...fields,
  })

/**
 * Markup for the custom cube, whose content is free HTML. The quotes of its attributes are written
 * as entities, so they have to be decoded before the text is parsed as HTML. Beside an ordinary
 * paragraph it holds an image, a script, a link and a frame that would each set the title of the
 * page to the same word, so a look at the title tells whether one of them ran. The last element
 * would cover the whole screen if its fixed position were kept.
 */
const hostileHtml = `<p style=&quot;color:#d23118;text-align:center&quot;>商家自己的文字 <b>加粗</b></p>
<img src=&quot;x&quot; onerror=&quot;document.title='hacked'&quot;><script>document.title='hacked'</script>
<a href=&quot;javascript:document.title='hacked'&quot;>点我</a><iframe src=&quot;javascript:parent.document.title='hacked'&quot;></iframe>
<div style=&quot;position:fixed;inset:0;background:gold&quot;>盖住整页</div>`

/**
 * Built once, when the module loads, so the helpers above have to be defined before it. Entries
 * stand in the order in which the page gets them, and each `caption` opens a group. Where only a
 * style changes, the entries are generated: members' cards come as four styles times two themes,
 * eight in all, with each style's themes side by side and an `infoMargin` for style 4 alone. Ids
 * of goods, articles, notes and brands are written out and have to match the shop's data.
 * "SomethingNew" has only the general type, with no fields of its own.
 */
export const gallery: DiyData = {
  global: {
    title: '装修样板间', navBarSwitch: true, navStyle: '4', topNavColor: '#ffffff', topNavBg: true, textNavColor: '#303133',
    pageBgColor: '#f7f7f7', bgUrl: 'upload/adv/night-750x210.jpg', openBottomNav: false,
  },
  value: [
    widget<DiyTopCategoryEntry>('TopCategory', {
      title: '样板间', styleType: 'fill', selectColor: '#303133', noColor: '#606266', moreColor: '#606266', pageBgColor: '#f7f7f7',
      goodsTag: 'diy', tagImg: { imageUrl: 'upload/nav/vip.png' },
    }),
    search(1, { positionWay: 'fixed', pageBgColor: '#f7f7f7', elementBgColor: '#eef0f4', margin: { top: 5, bottom: 5, both: 12 } }),
    caption('搜索'),
    search(2, { pageBgColor: '' }),
    search(3, { margin: { top: 10, bottom: 10, both: 12 } }),
    search(3, {
      title: '方角、居中、图标', textAlign: 'center', borderType: 1, pageBgColor: '#303133', margin: { top: 10, bottom: 10, both: 12 },
      iconType: 'icon', ...glyph('qr-scan-2-line', '#ffffff'),
    }),
    caption('公告'),
    widget<DiyNoticeEntry>('Notice', {
      sources: 'initial', count: 3, scrollWay: 'horizontal', iconType: 'icon', ...glyph('megaphone-fill', '#f4391c'),
      componentBgColor: '#ffffff', textColor: '#303133', fontSize: 14,
    }),
    notice('horizontal', ['短公告']),
    notice('horizontal', ['点开就能看到全文的公告，它比屏幕宽，所以会一直向左移动', '第二条公告']),
    notice('upDown', ['第一条', '第二条，长得一行放不下的公告会在末尾被截断，不会换行']),
    caption('文章'),
    articles(),
    articles({ sources: 'diy', articleIds: [5, 4], componentBgColor: '#ffffff', elementBgColor: '', ornament: { type: 'stroke', color: '#e4e6ea' } }),
    notes({ count: 1 }),
    notes({ sources: 'diy', noteId: [6, 8, 5, 2], title: '没有标签、时间和阅读数的店铺笔记', notesLabel: 0, readNum: 0, uploadTime: 0, componentBgColor: '#ffe3da' }),
    caption('图片广告'),
    widget<DiyImageAdsEntry>('ImageAds', { list: [picture('adv/friend-750x200', links.companions)] }),
    widget<DiyImageAdsEntry>('ImageAds', {
      interval: 3000, indicatorLocation: 'right', indicatorColor: '#f4391c',
      list: [
        picture('adv/voice-750x300', links.companions), picture('adv/keyboard-750x500', links.goods),
        { ...picture('adv/chair', links.goods), imageMode: 'aspectFill' },
      ],
    }),
    widget<DiyImageAdsEntry>('ImageAds', {
      interval: 5000, indicatorLocation: 'left', carouselStyle: 'line',
      list: [picture('adv/voice-750x240', links.companions), picture('adv/team-750x240', links.companions)],
    }),
    caption('图文导航'),
    nav('fixed', 'graphic', 'hide'),
    nav('singleSlide', 'graphic', 'circle'),
    nav('pageSlide', 'graphic', 'circle'),
    nav('pageSlide', 'text', 'straightLine'),
    nav('fixed', 'img', 'hide'),
    quickNav({ componentBgColor: '#ffffff', ornament: { type: 'shadow', color: '#d0d3da' } }),
    quickNav({ ornament: { type: 'stroke', color: '#f4391c' } }),
    caption('商品列表'),
    goodsList('row1-of1', { count: 3, tag: { value: 'label' }, btnStyle: { control: true, style: 'button', text: '加购', cartEvent: 'cart' } }),
    goodsList('row1-of2', { count: 4, sortWay: 'price', sources: 'category', categoryId: 3, tag: { value: 'label' } }),
    goodsList('row1-of2', { style: 'style-3', sources: 'diy', goodsId: [105, 124], tag: { value: 'diy', text: '店长私藏' }, btnStyle: { control: false } }),
    goodsList('row1-of3', { count: 3, sortWay: 'sales', ornament: { type: 'stroke', color: '#e4e6ea' } }),
    goodsList('row1-of3', { count: 3, style: 'style-2', nameLineMode: 'single', imgAroundRadius: 6 }),
    goodsList('large-mode', { sources: 'diy', goodsId: [102], theme: 'diy', btnStyle: { control: true, style: 'button', theme: 'diy', text: '立即抢购', textColor: '#ffffff', bgColor: '#303133', padding: 10 } }),
    goodsList('horizontal-slide', { slideMode: 'scroll', componentBgColor: '#ffffff', tag: { value: 'label' } }),
    goodsList('horizontal-slide', { slideMode: 'slide', count: 7, ornament: { type: 'shadow', color: '#e4e6ea' } }),
    caption('商品推荐'),
    recommended('style-1'),
    recommended('style-2', { componentBgColor: '#ffe3da', labelStyle: { support: true, title: '热卖', bgColor: '#d23118', color: '#ffffff' } }),
    recommended('style-3', { bgUrl: 'upload/adv/night-750x500.jpg', count: 4, topStyle: { support: false }, labelStyle: { support: true, title: '新品', bgColor: '#303133', color: '#ffffff' } }),
    caption('多商品组'),
    tabbedGoods(),
    caption('品牌墙'),
    widget<DiyGoodsBrandEntry>('GoodsBrand', {
      sources: 'initial', count: 8, style: 'style-1', title: '人气品牌', textColor: '#303133', fontWeight: true, componentBgColor: '#ffffff',
    }),
    widget<DiyGoodsBrandEntry>('GoodsBrand', {
      sources: 'diy', brandIds: [3, 8, 5], title: '', componentBgColor: '#ffe3da', ornament: { type: 'stroke', color: '#f4391c' },
      elementAngle: 'round', topElementAroundRadius: 6, bottomElementAroundRadius: 6,
    }),
    caption('砍价'),
    bargain('row1-of1', 'style-1'),
    bargain('row1-of1', 'style-2', { titleStyle: { isShow: false } }),
    bargain('row1-of1', 'style-3', { titleStyle: { isShow: false }, btnStyle: { control: true, theme: 'diy', text: '免费拿', textColor: '#ffffff', bgColorStart: '#ff9a5c', bgColorEnd: '#f4391c', aroundRadius: 4 } }),
    bargain('horizontal-slide', 'style-1', { slideMode: 'scroll', count: 6 }),
    bargain('horizontal-slide', 'style-2', { slideMode: 'slide', count: 7, titleStyle: { isShow: false } }),
    caption('预售'),
    activityGoods('Presale', 'row1-of1', '立即预定'),
    activityGoods('Presale', 'horizontal-slide', '', { slideMode: 'scroll', count: 6, componentBgColor: '#ffffff' }),
    activityGoods('Presale', 'horizontal-slide', '', { slideMode: 'slide', count: 7, ornament: { type: 'shadow', color: '#e4e6ea' } }),
    caption('魔方'),
    cube('row1-of2', '400x300', '400x300'),
    cube('row1-of3', '300x300', '300x300', '300x300'),
    cube('row1-of4', '200x260', '200x260', '200x260', '200x260'),
    cube('row2-lt-of2-rt', '400x300', '400x300', '400x200', '400x200'),
    cube('row1-lt-of2-rt', '400x400', '400x190', '400x190'),
    cube('row1-tp-of2-bm', '750x300', '400x300', '400x300'),
    cube('row1-lt-of1-tp-of2-bm', '400x400', '400x190', '200x190', '200x190'),
    { ...cube('row1-of3', '300x300', '300x300', '300x300'), imageGap: 0 },
    { ...cube('row1-of2', '400x200', '400x200'), elementAngle: 'right' },
    widget<DiyRubikCubeEntry>('RubikCube', { mode: 'custom-rubik-cube', diyHtml: hostileHtml }),
    caption('会员'),
    ...[1, 2, 3, 4].flatMap(style => ['default', 'diy'].map(theme => widget<DiyMemberInfoEntry>('MemberInfo', {
      style, theme, bgColorStart: '#3a2f6b', bgColorEnd: '#8a5bd6', gradientAngle: 129, infoMargin: style === 4 ? 12 : 0,
    }))),
    myOrders(), myOrders({ style: 3 }),
    caption('门店'),
    ...[1, 2, 3].map(style => widget<DiyStoreEntry>('StoreShow', { style, textColor: '#303133', componentBgColor: '#ffffff' })),
    widget<DiyComponentValue>('PaymentQrcode', { componentBgColor: '#ffffff' }),
    widget<DiyGraphicNavEntry>('GraphicNav', {
      showStyle: 'fixed', mode: 'graphic', rowCount: 4, pageCount: 1, imageSize: 40, componentBgColor: '#ffffff',
      list: [
        navEntry('mall', to('门店付款', '/pages_tool/store/store_payment')), navEntry('all', to('核销台', '/pages_tool/verification/index')),
        navEntry('sale', to('分销好物', '/pages_tool/index/diy?id=2')), navEntry('points', to('积分换礼', '/pages_promotion/point/goods_list')),
        navEntry('mall', to('到店服务', '/pages_promotion/cardservice/service_goods/service_list')),
        navEntry('sign', to('预约服务', '/pages_promotion/cardservice/service_goods/reserve_list')),
        navEntry('coupon', to('次卡', '/pages_promotion/cardservice/card/list')),
        navEntry('member', to('我的预约', '/pages_promotion/cardservice/service_goods/my_reserve_list')),
      ],
    }),
    caption('热区'),
    widget<DiyHotAreaEntry>('HotArea', {
      ...picture('adv/team-750x400'),
      heatMapData: [
        { left: 0, top: 0, width: 50, height: 100, link: links.companions },
        { left: 50, top: 0, width: 50, height: 50, link: links.coupons },
      ],
    }),
    caption('分割与留白'),
    ...(['solid', 'dashed', 'dotted'] as const).map(borderStyle => widget<DiyHorzLineEntry>('HorzLine', { borderStyle, color: '#f4391c' })),
    widget<DiyHorzBlankEntry>('HorzBlank', { height: 30, componentBgColor: '#ffe3da' }),
    widget<DiyComponentValue>('FollowOfficialAccount', {}),
    widget<DiyComponentValue>('SomethingNew', { pageBgColor: '#eef3ff', margin: { top: 10, bottom: 10, both: 0 } }),
    floating(1, 130, 'coupon'), floating(2, 130, 'gift', ''), floating(3, -70, 'sale'), floating(4, -70, 'escort'), floating('', '', 'points'),
    caption('标题'),
    ...textStyles as DiyTextEntry[],
  ],
}
