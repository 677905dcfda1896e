// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { defineComponent, h, type Component } from 'vue'
import { beforeEach, expect, test } from 'vitest'
import { askPage } from '@/common/askPage'
import { useActivityZone } from '@/common/activity/useActivityZone'
import { setAddonIsExist } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import { refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { AddonSwitches } from '@/types/site'
import ActivityZone from './ActivityZone.vue'

let shop: ScriptedShop
beforeEach(() => {
  shop = scriptShop()
  setAddonIsExist({ pintuan: 1 } as AddonSwitches)
})

const path = '/pintuan/api/goods/page'
const open = () => placeOnPage(defineComponent({
  setup() {
    const zone = useActivityZone('pintuan', asked => askPage(path, asked), 'pintuan_id')
    return () => h(ActivityZone as unknown as Component, { zone, advert: 'QX_PINTUAN', empty: '暂无拼团' }, {
      default: ({ item }: { item: { pintuan_id: number } }) => h('article', item.pintuan_id),
    })
  },
}))

test('goods show without waiting for the colour, and are renewed when the page is shown again', async () => {
  const colours = shop.hold('/api/config/promotionZoneConfig')
  shop.answers[path] = () => ({ list: [{ pintuan_id: 5 }] })
  const { view, page, hide, show } = open()
  await flushPromises()
  expect([view.findAll('article').map(goods => goods.text()), page.barColors]).toEqual([['5'], undefined])
  colours[0]!({ bg_color: '#FA3A1D' })
  await flushPromises()
  expect(page.barColors).toEqual({ text: '#ffffff', background: '#dc331a' })

  shop.answers[path] = () => ({ list: [{ pintuan_id: 6 }, { pintuan_id: 5 }] })
  hide()
  show()
  await flushPromises()
  expect([view.findAll('article').map(goods => goods.text()), shop.count(path)]).toEqual([['6', '5'], 2])
})

test('a zone shows a failure if its goods are refused, and says so if there are none', async () => {
  shop.answers[path] = () => refuse('忙')
  const { view } = open()
  await flushPromises()
  expect([view.find('.failed-load').exists(), view.text().includes('暂无拼团'), shop.toasts.includes('忙')]).toEqual([true, false, true])
  shop.answers[path] = () => ({ list: [] })
  await view.get('.failed-load .main-button').trigger('click')
  await flushPromises()
  expect([view.find('.failed-load').exists(), view.text().includes('暂无拼团')]).toEqual([false, true])
})

test('an activity that is switched off asks the shop for nothing', async () => {
  setAddonIsExist({ pintuan: 0 } as AddonSwitches)
  open()
  await flushPromises()
  expect(shop.count(path)).toBe(0)
})
