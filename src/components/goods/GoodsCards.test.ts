// @vitest-environment happy-dom
import { nextTick } from 'vue'
import { expect, test } from 'vitest'
import { activityCard, plainCards } from '@/components/diy-components/goods/widgetGoods'
import { placeOnPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import GoodsCards from './GoodsCards.vue'

test('the first page shows at once, and further goods are drawn line by line, also while more load', async () => {
  scriptShop()
  let drawn: (() => void)[] = []
  globalThis.shellScript!.afterDrawing = () => new Promise<void>(resolve => drawn.push(resolve))
  async function draw() {
    const waiting = drawn
    drawn = []
    waiting.forEach(resolve => resolve())
    await nextTick()
    await nextTick()
  }
  const goods = (count: number) => Array.from({ length: count }, (_, id) => activityCard(id, { goods_name: `耳机 ${id}`, goods_image: '' }, {}))
  const { view } = placeOnPage(GoodsCards, { props: { goods: goods(0), config: plainCards } })
  const shown = () => view.findAll('h2').length

  await view.setProps({ goods: goods(10) })
  expect(shown()).toBe(10)
  await view.setProps({ goods: goods(15) })
  const counts = [shown()]
  await draw()
  counts.push(shown())
  await view.setProps({ goods: goods(17) })
  for (let step = 0; step < 4; step++) {
    await draw()
    counts.push(shown())
  }
  expect(counts).toEqual([10, 12, 14, 16, 17, 17])
  await view.setProps({ goods: goods(3) })
  expect(shown()).toBe(3)
})
