// @vitest-environment happy-dom
import { expect, test } from 'vitest'
import { placeOnPage } from '@/testing/openPage'
import { scriptShop } from '@/testing/scriptedShop'
import QxGoodsActionIcon from './QxGoodsActionIcon.vue'

const icon = (props: { text?: string, cornerMark?: string }) => placeOnPage(QxGoodsActionIcon, { props }).view

test.each([['', undefined], ['99', '99'], ['100', '99+'], ['新', '新']])('an icon with the number "%s" has the mark %s', (cornerMark, shown) => {
  const mark = icon({ cornerMark }).find('em')
  expect(mark.exists() ? mark.text() : undefined).toBe(shown)
})

test('a tap opens the shop\'s customer service by itself; any other tap is left to the page', async () => {
  scriptShop()
  for (const [text, heard] of [['客服', undefined], ['私信', [[]]]] as const) {
    const view = icon({ text })
    await (view.element.matches('button') ? view : view.get('button')).trigger('click')
    expect(view.emitted('click')).toEqual(heard)
  }
})
