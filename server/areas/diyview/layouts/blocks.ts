/** Parts that layouts are made of. */
import type {
  DiyActivityGoodsEntry, DiyArticleEntry, DiyComponentValue, DiyGoodsListEntry, DiyGoodsRecommendEntry, DiyGraphicNavEntry, DiyManyGoodsListEntry,
  DiyNotesEntry, DiyPicture, DiyTextEntry,
} from '@/types/diy'
import type { DiyIconStyle, DiyLink } from '@/types/navigation'
import { games } from '../../goodscategory/games'

/**
 * `satisfies` checks the shape against `DiyLink` but keeps the inferred type, in which title and
 * path are known to be present.
 */
export const to = (title: string, wap_url: string) => ({ name: 'MALL_LINK', title, wap_url, parent: 'MALL_LINK' }) satisfies DiyLink

/**
 * Pages that widgets lead to, under short keys. Because of `satisfies` the compiler knows each
 * key, so a misspelt one is an error rather than an undefined link. `navEntry` shows the title
 * below its picture, so a new wording here changes those captions too. Two keys may share a path
 * under different titles, as `category` and `companions` do. Text in a query has to be
 * percent-encoded already, as in `ranking`. The objects are shared by all the widgets that use
 * them and must not be changed in place.
 */
export const links = {
  category: to('全部分类', '/pages/goods/category'),
  companions: to('找游伴', '/pages/goods/category'),
  publish: to('发布陪玩', '/pages_tool/form/form'),
  ranking: to('护航榜单', '/pages_proxyPlaying/rank/index?category_id=72&category_name=%E5%9C%B0%E9%93%81%E6%8A%A4%E8%88%AA'),
  coupons: to('领券中心', '/pages_tool/goods/coupon'),
  seckill: to('限时秒杀', '/pages_promotion/seckill/list'),
  groups: to('好友拼团', '/pages_promotion/pintuan/list'),
  rebates: to('拼团返利', '/pages_promotion/pinfan/list'),
  cuts: to('好友砍价', '/pages_promotion/bargain/list'),
  several: to('团购专区', '/pages_promotion/groupbuy/list'),
  topics: to('专题活动', '/pages_promotion/topics/list'),
  presales: to('新品预售', '/pages_promotion/presale/list'),
  bundle: to('一口价', '/pages_promotion/bale/detail?id=1'),
  chain: to('社群接龙', '/pages_promotion/jielong/jielong?jielong_id=1'),
  giftcards: to('礼品卡', '/pages_promotion/giftcard/index'),
  serviceCards: to('次卡', '/pages_promotion/cardservice/card/list'),
  reservations: to('到店预约', '/pages_promotion/cardservice/service_goods/reserve_list'),
  blindboxes: to('拆盲盒', '/pages_promotion/blindbox/list'),
  splitCoupons: to('好友瓜分券', '/pages_promotion/divideticket/list'),
  splitPackets: to('瓜分红包', '/pages_tool/hongbao/list'),
  invitation: to('邀请有礼', '/pages_promotion/inviteactivity/index'),
  points: to('积分商城', '/pages_promotion/point/list'),
  signIn: to('每日签到', '/pages_tool/member/signin'),
  goods: to('精选好物', '/pages_tool/goods/list'),
  notices: to('公告', '/pages_tool/notice/list'),
  articles: to('攻略', '/pages_tool/article/list'),
  notes: to('店铺笔记', '/pages_tool/store_notes/note_list'),
  help: to('帮助', '/pages_tool/help/list'),
  live: to('直播', '/pages_tool/live/list'),
  stores: to('附近门店', '/pages_tool/store/list'),
  member: to('我的', '/pages/member/index'),
} satisfies Record<string, DiyLink>

/**
 * One object, shared by the widgets that bring no margin of their own. A margin given in `fields`
 * replaces it whole, so it has to name all three sides.
 */
const gap = { top: 0, bottom: 10, both: 12 }

/** A widget in its usual place: with the shop's margins and round corners. */
export const widget = <Entry extends DiyComponentValue>(componentName: string, fields: Omit<Entry, 'componentName'> & Partial<Entry>) => ({
  componentName, margin: gap, componentAngle: 'round', topAroundRadius: 12, bottomAroundRadius: 12, ...fields,
}) as Entry

/** A picture whose name tells its proportions, such as "adv/team-750x320". */
export function picture(name: string, link?: DiyLink): DiyPicture {
  // Reads the size from the end of the name: "adv/team-750x320" gives "750" and "320", as text,
  // not numbers. The first, skipped element is the whole match. A name without a size, such as
  // "adv/chair", matches nothing, and the empty array then leaves both undefined.
  const [, imgWidth, imgHeight] = /-(\d+)x(\d+)$/.exec(name) ?? []
  // The size stays part of the path, so a file must exist under its full name, here
  // "upload/adv/team-750x320.jpg". Undefined fields vanish when the layout is turned into JSON.
  return { imageUrl: `upload/${name}.jpg`, imgWidth, imgHeight, link }
}

/**
 * Meant to be spread into a widget or a list entry, where it fills `icon` and `style` together. It
 * therefore replaces any `style` written before it, and `iconType` has to be set to "icon" beside
 * it. Colours are kept in the order given.
 */
export const glyph = (icon: string, ...colours: string[]): { icon: string, style: DiyIconStyle } => ({
  icon: `icondiy icon-system-${icon}`,
  style: { fontSize: 60, iconColor: colours, iconColorDeg: 90, iconBgColor: [], iconBgColorDeg: 0, iconBgImg: '', bgRadius: 0 },
})

/**
 * `fields` comes last and is merged at the top level only. Passing `more: { isShow: false }` thus
 * drops the text, colour and link of `more` as well, and a new `subTitle` has to repeat the
 * subtitle's text. The angle "right" overrides the round one of `widget`, though the radii of 12
 * remain in the entry.
 */
export const title = (text: string, subtitle: string, link: DiyLink, fields: Partial<DiyTextEntry> = {}) => widget<DiyTextEntry>('Text', {
  style: 'style-12', text, fontSize: 17, fontWeight: 600, textColor: '#303133', componentAngle: 'right',
  margin: { top: 8, bottom: 6, both: 12 },
  subTitle: { text: subtitle, color: '#606266', fontSize: 12 },
  more: { isShow: true, text: '更多', color: '#606266', link },
  ...fields,
})

/**
 * The list is optional in the widget's type, so undefined has to be taken off before the type of
 * one element can be read.
 */
type NavEntry = NonNullable<DiyGraphicNavEntry['list']>[number]

/**
 * `name` picks the picture, while the caption comes from the link. The label is switched on by a
 * non-empty `mark`: "热" shows one, and leaving the mark out keeps the label's colours in the entry
 * but turns it off.
 */
export const navEntry = (name: string, link: DiyLink, mark = ''): NavEntry => ({
  title: link.title, link, iconType: 'img', imageUrl: `upload/nav/${name}.png`,
  label: { control: mark !== '', text: mark, textColor: '#ffffff', bgColorStart: '#e0502c', bgColorEnd: '#d23118' },
})

/** A list of goods whose cards show all that they can. */
export const goodsList = (template: DiyGoodsListEntry['template'], fields: Partial<DiyGoodsListEntry> = {}) => widget<DiyGoodsListEntry>('GoodsList', {
  template, style: 'style-1', sources: 'initial', count: 6, sortWay: 'default', nameLineMode: 'multiple', imgAroundRadius: 0, theme: 'default',
  elementBgColor: '#ffffff', elementAngle: 'round', topElementAroundRadius: 6, bottomElementAroundRadius: 6,
  goodsNameStyle: { control: true, color: '#303133', fontWeight: false }, saleStyle: { control: true, color: '#606266' },
  priceStyle: { mainControl: true, mainColor: '#d23118', lineControl: true, lineColor: '#606266' },
  btnStyle: { control: true, style: 'icon-add', theme: 'default', text: '购买', cartEvent: 'cart' },
  ...fields,
})

/** A list for each game that the shop has goods for. */
export const tabbedGoods = (fields: Partial<DiyManyGoodsListEntry> = {}) => widget<DiyManyGoodsListEntry>('ManyGoodsList', {
  ...goodsList('row1-of2'), componentName: 'ManyGoodsList', headStyle: { titleColor: '#303133' },
  list: [
    { title: '猜你喜欢', desc: '为你挑选', sources: 'initial' },
    ...games.map(({ category_id, category_name }, place) =>
      ({ title: category_name, desc: ['随身补给', '传说同款', '外设装备', ''][place] ?? '周边', sources: 'category', categoryId: category_id })),
  ],
  ...fields,
})

/**
 * Sorted by sales, unlike the other lists of goods here, to suit its heading. `topStyle` is
 * replaced as a whole when a caller passes one, so `{ support: false }` also takes title and icon
 * away, while a changed title alone would lose the colours. Labels on the pictures are absent
 * unless the caller adds a `labelStyle`.
 */
export const recommended = (style: string, fields: Partial<DiyGoodsRecommendEntry> = {}) => widget<DiyGoodsRecommendEntry>('GoodsRecommend', {
  style, sources: 'initial', count: 6, sortWay: 'sales', nameLineMode: 'single', imgAroundRadius: 6, theme: 'default', componentBgColor: '#ffffff',
  topStyle: {
    support: true, title: '今日热卖', color: '#303133', subTitle: '大家都在买', subColor: '#606266',
    icon: { value: 'icondiy icon-system-fire-fill', color: '#ffffff', bgColor: '#d23118' },
  },
  goodsNameStyle: { control: true }, saleStyle: { control: true }, priceStyle: { mainControl: true, lineControl: false },
  ...fields,
})

/**
 * By default it asks for the first three articles by `sources` and `count`. A caller who wants
 * certain ones passes `sources: 'diy'` with `articleIds`; the count of 3 then still stands in the
 * entry unless it is replaced too.
 */
export const articles = (fields: Partial<DiyArticleEntry> = {}) => widget<DiyArticleEntry>('Article', {
  style: 'style-1', sources: 'initial', count: 3, elementBgColor: '#ffffff', elementAngle: 'round', topElementAroundRadius: 12, bottomElementAroundRadius: 12,
  ...fields,
})

/** Notes whose cards show all that they can. */
export const notes = (fields: Partial<DiyNotesEntry> = {}) => widget<DiyNotesEntry>('Notes', {
  sources: 'initial', count: 2, title: '店铺笔记', titleTextColor: '#303133', more: '更多', moreTextColor: '#606266', contentBgColor: '#ffffff',
  notesLabel: 1, readNum: 1, uploadTime: 1, elementAngle: 'round', topElementAroundRadius: 12, bottomElementAroundRadius: 12,
  ...fields,
})

/** Goods of an activity with a button each. */
export const activityGoods = <Entry extends DiyActivityGoodsEntry>(kind: string, template: Entry['template'], text: string, fields: Partial<Entry> = {}) =>
  widget<Entry>(kind, {
    template, style: 'style-1', sources: 'initial', count: 3, nameLineMode: 'single', imgAroundRadius: 6, theme: 'default',
    elementBgColor: '#ffffff', elementAngle: 'round', topElementAroundRadius: 6, bottomElementAroundRadius: 6,
    goodsNameStyle: { control: true }, saleStyle: { control: true }, priceStyle: { mainControl: true, lineControl: true },
    btnStyle: { control: true, theme: 'default', text, aroundRadius: 14 },
    ...fields,
  } as never)
