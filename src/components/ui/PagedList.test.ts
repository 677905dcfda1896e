// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { beforeEach, expect, test } from 'vitest'
import { usePagedList, type ListPaging } from '@/common/usePagedList'
import PagedList from './PagedList.vue'

/** Whether the end of the list is in sight when it is drawn. */
let endInSight = true
beforeEach(() => {
  endInSight = true
  globalThis.shellScript = {
    onSight: (_: Element, listener: () => void) => {
      if (endInSight) listener()
      return () => {}
    },
  }
})

function open() {
  const list = mount(PagedList, { props: { top: '100', size: 2 }, slots: { list: '<p>rows</p>' } })
  const asked = () => (list.emitted<[ListPaging]>('getData') ?? []).map(([paging]) => paging)
  return { list, asked, last: () => asked().at(-1)! }
}

test('the list asks its owner for page after page until a short one', async () => {
  const { list, asked, last } = open()
  last().endSuccess(2)
  await flushPromises()
  last().endSuccess(0)
  await flushPromises()
  expect(asked().map(({ num, size }) => [num, size])).toEqual([[1, 2], [2, 2]])
  expect(list.text()).toBe('rows没有更多了')
})

test('a failed page waits for a tap and is asked for again', async () => {
  const { list, asked, last } = open()
  last().endSuccess(2)
  await flushPromises()
  last().endErr()
  await flushPromises()
  expect(asked()).toHaveLength(2)
  await list.get('button').trigger('click')
  expect(asked().map(({ num }) => num)).toEqual([1, 2, 2])
})

test('a list that was started again, by itself or by the paging object, ignores a late page', async () => {
  const { list, asked, last } = open()
  const [first] = asked()
  list.vm.refresh()
  last().resetUpScroll(false)
  expect([first!.endSuccess(2), last().endSuccess(1)]).toEqual([false, true])
  await flushPromises()
  expect(asked().map(({ num }) => num)).toEqual([1, 1, 1])
})

test('the list draws a source, starts it only if nobody else has, and says when it is empty', async () => {
  const pages = [[{ id: 1 }, { id: 2 }], [{ id: 3 }]]
  const source = usePagedList(async ({ page }) => ({ list: pages[page - 1] ?? [] }), 'id', 2)
  void source.restart()
  const list = mount(PagedList<{ id: number }>, { props: { source }, slots: { default: ({ item }: { item: { id: number } }) => `${item.id},` } })
  await flushPromises()
  expect(list.text()).toBe('1,2,3,没有更多了')
  pages.length = 0
  list.vm.refresh()
  await flushPromises()
  expect(list.text()).toBe('暂无相关数据')
})

test('only a pull shows the pull indicator, not a later start by the owner', async () => {
  let arrive: (page: { list: { id: number }[] }) => void = () => {}
  const source = usePagedList<{ id: number }>(() => new Promise(resolve => { arrive = resolve }), 'id')
  const list = mount(PagedList<{ id: number }>, { props: { source, top: 0 } })
  const pulled = async () => (await flushPromises(), list.find('.pull-indicator').exists())
  arrive({ list: [{ id: 1 }] })
  await flushPromises()
  for (const [type, clientY] of [['touchstart', 0], ['touchmove', 20], ['touchmove', 170], ['touchend', 170]] as const) {
    await list.trigger(type, { touches: [{ clientX: 0, clientY }] })
  }
  expect(await pulled()).toBe(true)
  arrive({ list: [{ id: 1 }] })
  expect(await pulled()).toBe(false)
  void source.restart()
  expect([source.loading, await pulled()]).toEqual([true, false])
})
