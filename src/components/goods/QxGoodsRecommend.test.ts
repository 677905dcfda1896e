// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { logIn, logOut, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import QxGoodsRecommend from './QxGoodsRecommend.vue'

let shop: ScriptedShop
beforeEach(() => {
  logOut()
  shop = scriptShop()
})

const offer = (...names: string[]) => () => ({
  config: { title: '看了又看', control: false, style: 'button' }, count: names.length,
  list: names.map((goods_name, goods_id) => ({ goods_id, goods_name, goods_image: '', discount_price: '9.90', stock: 1 })),
})

async function open() {
  const { view } = placeOnPage(QxGoodsRecommend, { props: { route: 'cart' } })
  await flushPromises()
  return view
}
const names = (view: Awaited<ReturnType<typeof open>>) => view.findAll('.goods-name').map(name => name.text())

test('without goods there is no heading', async () => {
  shop.answers['/api/goodssku/recommend'] = offer()
  const view = await open()
  expect([view.find('section').exists(), shop.sent('/api/goodssku/recommend')]).toEqual([false, [expect.objectContaining({ page: '1', page_size: '10', route: 'cart' })]])
})

test('goods that failed to load are there after a refresh, and stay when the next one fails', async () => {
  const view = await open()
  shop.answers['/api/goodssku/recommend'] = offer('耳机', '键盘')
  await view.vm.init()
  expect(names(view)).toEqual(['耳机', '键盘'])
  delete shop.answers['/api/goodssku/recommend']
  await view.vm.init()
  expect(names(view)).toEqual(['耳机', '键盘'])
})

test('the goods are renewed when the page is shown again, even if none had loaded', async () => {
  const { view, show } = placeOnPage(QxGoodsRecommend)
  await flushPromises()
  for (const goods of ['耳机', '键盘']) {
    shop.answers['/api/goodssku/recommend'] = offer(goods)
    show()
    await flushPromises()
    expect(view.findAll('.goods-name').map(name => name.text())).toEqual([goods])
  }
})

test('a member who logs in, or gets a member card, sees the goods that the shop recommends to them', async () => {
  shop.answers['/api/goodssku/recommend'] = offer('耳机')
  const view = await open()
  for (const [member_level, name] of [[1, '会员礼盒'], [5, '金卡礼盒']] as const) {
    shop.answers['/api/goodssku/recommend'] = offer(name)
    logIn(7, { member_level })
    await flushPromises()
    expect(names(view)).toEqual([name])
  }
})
