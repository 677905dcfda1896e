/** Pages that the shop's operator decorates. */
import type { DiyData } from '@/types/diy'
import { control } from '../../desk/controls'
import { categoryPage } from './layouts/category'
import { distribution } from './layouts/distribution'
import { gallery } from './layouts/gallery'
import { home } from './layouts/home'
import { memberCentre } from './layouts/memberCentre'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'

/** The layouts of the pages, by name or by number. */
const layouts: Record<string, () => DiyData> = {
  DIY_VIEW_INDEX: home, DIY_VIEW_GOODS_CATEGORY: categoryPage, DIY_VIEW_MEMBER_INDEX: () => memberCentre, 1: () => gallery, 2: () => distribution,
}

/**
 * Layouts set by the controls, as JSON text by page. They lie over `layouts`, which itself is
 * never changed, so deleting an entry brings the first layout back.
 */
const edited = remember((): Record<string, string> => ({}))

shop.forAnyone('/api/diyview/info', form => {
  // A page is asked for by number or by name, and both become one text key: id 1 finds the layout
  // under "1".
  const page = form.number('id') ? form.text('id') : form.text('name')
  // `Object.hasOwn` keeps names such as "toString", which every object inherits, from passing for
  // pages.
  if (Object.hasOwn(edited, page)) return { value: edited[page] }
  return Object.hasOwn(layouts, page) ? { value: JSON.stringify(layouts[page]!()) } : refuse('页面不存在')
})

control('layout', 'Decorates a page anew: its name or number, and its layout as JSON. Without a layout it gets its first one back. Phones show it when they open the page again.',
  { page: 'DIY_VIEW_INDEX', layout: '' }, ({ page, layout }) => {
    // Must come before the parsing, because an empty text is no JSON and would be refused.
    if (!layout) return void Reflect.deleteProperty(edited, page)
    try {
      // Parsed just as a test; the text itself is stored, as the info route sends text. Nothing
      // checks that it has the shape of a layout, or that the page's name is known.
      JSON.parse(layout)
    } catch (fault) {
      refuse(`The layout is no JSON: ${(fault as Error).message}`)
    }
    edited[page] = layout
  })

control('layout/read', `Returns the layout of a page, as a start for another one: ${Object.keys(layouts).join(', ')}. Page 1 has every widget in each of its styles, at "/pages_tool/index/diy?id=1".`,
  { page: 'DIY_VIEW_INDEX' }, ({ page }) => {
    // Returns an object, unlike the info route, so that the layout reads well and can be altered.
    if (Object.hasOwn(edited, page)) return JSON.parse(edited[page]!)
    return Object.hasOwn(layouts, page) ? layouts[page]!() : refuse(`There is no page "${page}".`)
  })

// Replaces whatever was stored for the category page. An empty `layout` given to the control above
// undoes it.
control('layout/category', 'Lays the category page out by another template; in 2 to 4 its lists come one at a time, or all below each other.',
  { template: ['1', '2', '3', '4'], lists: ['part', 'all'], cart: ['hidden', 'shown'], order: ['default', 'sales', 'price', 'news'] },
  ({ template, lists, cart, order }) => {
    // "all" sets `goodsLevel` to 1 and "part" sets it to 2, so the two fields always change
    // together. Fields not named here keep the defaults of `categoryPage`.
    edited.DIY_VIEW_GOODS_CATEGORY = JSON.stringify(categoryPage({
      template, loadType: lists, goodsLevel: lists === 'all' ? 1 : 2, level: 2, quickBuy: cart === 'shown' ? 1 : 0, sortWay: order,
    }))
  })
