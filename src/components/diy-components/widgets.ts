/** Finds the widget of each kind. The everyday ones come with the page, others load when a layout first has them. */
import { shallowReactive, type Component } from 'vue'
import type { DiyComponentValue } from '@/types/diy'

/** The file of each kind, and the add-on without which it isn't drawn. */
const kinds: Readonly<Record<string, readonly [file: string, addon?: string]>> = {
  Text: ['texts/DiyText'],
  Notice: ['texts/DiyNotice'],
  ImageAds: ['pictures/DiyImgAds'],
  GraphicNav: ['ways/DiyGraphicNav'],
  RubikCube: ['pictures/DiyRubikCube'],
  OwnHtml: ['texts/DiyOwnHtml'],
  Search: ['ways/DiySearch'],
  HotArea: ['pictures/DiyHotArea'],
  HorzBlank: ['DiyHorzBlank'],
  HorzLine: ['DiyHorzLine'],
  FollowOfficialAccount: ['DiyFollowOfficialAccount'],
  GoodsList: ['goods/DiyGoodsList'],
  ManyGoodsList: ['goods/DiyManyGoodsList'],
  GoodsRecommend: ['goods/DiyGoodsRecommend'],
  GoodsBrand: ['goods/DiyGoodsBrand'],
  FenxiaoGoodsList: ['goods/DiyFenxiaoGoodsList'],
  MemberInfo: ['member/DiyMemberInfo'],
  MemberMyOrder: ['member/DiyMemberMyOrder'],
  Bargain: ['goods/DiyBargain', 'bargain'],
  Presale: ['goods/DiyPresale', 'presale'],
  Article: ['texts/DiyArticle'],
  Notes: ['texts/DiyNotes', 'notes'],
  StoreShow: ['DiyStore', 'store'],
  PaymentQrcode: ['member/DiyPaymentQrcode'],
  QuickNav: ['ways/DiyQuickNav'],
  FloatBtn: ['ways/DiyFloatBtn'],
  TopCategory: ['DiyIndexPage'],
}

const everyday = import.meta.glob<Component>(
  ['./**/Diy{Text,Notice,ImgAds,GraphicNav,IndexPage,RubikCube,Search,HorzBlank}.vue'],
  { eager: true, import: 'default' },
)

/** Widgets by file. Null for one whose code failed to load, or took so long that the page goes on without it. */
const loaded = shallowReactive(new Map<string, Component | null>())
const PATIENCE = 4000

/** In a layout, the operator's own HTML is a picture cube with a mode of its own. */
export const kindOf = ({ componentName, mode }: DiyComponentValue & { mode?: string }) =>
  componentName === 'RubikCube' && mode === 'custom-rubik-cube' ? 'OwnHtml' : componentName

export const addonOf = (kind: string) => kinds[kind]?.[1]

/** The widget of a kind. Null if there is none, undefined while its code is on its way. */
export function widgetOf(kind: string): Component | null | undefined {
  const file = Object.hasOwn(kinds, kind) && `./${kinds[kind]![0]}.vue`
  if (!file) return null
  return everyday[file] ?? loaded.get(file)
}

/** Loads the code of these kinds. Code that failed to load is loaded again. */
export function loadWidgets(wanted: readonly string[]): void {
  for (const kind of new Set(wanted)) {
    const file = `./${kinds[kind]?.[0]}.vue`
    if (!Object.hasOwn(kinds, kind) || everyday[file] || loaded.get(file)) continue
    const patience = setTimeout(() => loaded.set(file, null), PATIENCE)
    void import('./lateWidgets').then(({ lateWidgets }) => lateWidgets[file]!()).catch(() => null).then(widget => {
      clearTimeout(patience)
      loaded.set(file, widget)
    })
  }
}
