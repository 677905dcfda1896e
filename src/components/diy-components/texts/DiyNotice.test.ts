// @vitest-environment happy-dom
import { flushPromises } from '@vue/test-utils'
import { beforeEach, expect, test, vi } from 'vitest'
import { diyRedirectTo, redirectTo } from '@/common/page/navigation'
import { setComponentRefresh } from '@/store/state'
import { placeOnPage } from '@/testing/openPage'
import { refuse, scriptShop, type ScriptedShop } from '@/testing/scriptedShop'
import type { DiyNoticeEntry } from '@/types/diy'
import DiyNotice from './DiyNotice.vue'

vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), diyRedirectTo: vi.fn(), redirectTo: vi.fn() }))
vi.mock('@/common/images', async original => ({ ...await original<object>(), img: (path: string) => path }))

const NOTICES = '/api/notice/page'
let shop: ScriptedShop

async function show(entry: Partial<DiyNoticeEntry>) {
  const { view } = placeOnPage(DiyNotice, {
    props: { value: { componentName: 'Notice', sources: 'initial', count: 5, scrollWay: 'horizontal', fontSize: 14, ...entry } },
    global: { stubs: { teleport: true } },
  })
  await flushPromises()
  return view
}
const notice = (title: string) => () => ({ list: [{ id: 7, title }] })

beforeEach(() => {
  vi.mocked(diyRedirectTo).mockClear()
  shop = scriptShop()
  globalThis.shellScript!.onSizeChange = () => () => {}
})

test.each([
  [{ count: 3 }, [undefined, '3']],
  [{ count: 3, noticeIds: [3, 5] }, ['3,5', '0']],
])('a widget with the selection %j asks for notices by id and number: %j', async (entry, wanted) => {
  shop.answers[NOTICES] = notice('公告')
  await show(entry)
  expect(shop.sent(NOTICES).map(({ id_arr, page_size }) => [id_arr, page_size])).toEqual([wanted])
})

test('notices of the shop open their own page; a refresh that fails keeps them', async () => {
  shop.answers[NOTICES] = notice('今晚八折')
  const view = await show({})
  await view.get('a').trigger('click')
  expect(redirectTo).toHaveBeenCalledWith('/pages_tool/notice/detail', { notice_id: 7 })

  for (const failure of [() => refuse('没有'), undefined]) {
    shop.answers[NOTICES] = failure
    setComponentRefresh()
    await flushPromises()
    expect([view.get('a').text(), shop.toasts]).toEqual(['今晚八折', []])
  }
  shop.answers[NOTICES] = notice('明晚七折')
  setComponentRefresh()
  await flushPromises()
  expect(view.get('a').text()).toBe('明晚七折')
})

test('without notices there is no strip', async () => {
  expect((await show({})).find('.notice').exists()).toBe(false)
})

test('notices of the layout follow their link, or show their text', async () => {
  const link = { name: 'GOODS', wap_url: '/pages_tool/goods/list' }
  const view = await show({ sources: 'diy', list: [{ title: '有链接', link }, { title: '空链接', link: {} }, { title: '没链接' }] })
  expect(shop.asked).toEqual([])
  const [linked, empty, bare] = view.findAll('a')
  await linked!.trigger('click')
  expect(diyRedirectTo).toHaveBeenCalledWith(link)
  for (const notice of [empty!, bare!]) {
    await notice.trigger('click')
    expect(view.get('.notice-popup p').text()).toBe(notice.text())
    await view.get('.notice-popup button').trigger('click')
  }
  expect(diyRedirectTo).toHaveBeenCalledTimes(1)
})
