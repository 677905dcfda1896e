// @vitest-environment happy-dom
import { enableAutoUnmount, flushPromises, mount } from '@vue/test-utils'
import { reactive } from 'vue'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { sendRequest } from '@/common/request'
import { diyRedirectTo, redirectTo } from '@/common/page/navigation'
import { pageKey } from '@/shell/page'
import { setComponentRefresh } from '@/store/state'
import type { DiyNoticeEntry } from '@/types/diy'
import DiyNotice from './DiyNotice.vue'

vi.mock('@/common/request')
vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), diyRedirectTo: vi.fn(), redirectTo: vi.fn() }))
vi.mock('@/common/images', async original => ({ ...await original<object>(), img: (path: string) => path }))

async function show(entry: Partial<DiyNoticeEntry>) {
  const view = mount(DiyNotice, {
    props: { value: { componentName: 'Notice', sources: 'initial', count: 5, scrollWay: 'horizontal', fontSize: 14, ...entry } },
    global: { provide: { [pageKey as symbol]: reactive({ id: '1', route: 'pages_tool/index/index', shown: true }) }, stubs: { teleport: true } },
  })
  await flushPromises()
  return view
}
const reply = (code: number, ...titles: string[]) => vi.mocked(sendRequest)
  .mockResolvedValueOnce({ code, message: '', data: { list: titles.map((title, index) => ({ id: index + 7, title })) } } as never)

enableAutoUnmount(afterEach)
beforeEach(() => {
  vi.mocked(sendRequest).mockReset()
  vi.mocked(diyRedirectTo).mockClear()
  globalThis.shellScript = { onSizeChange: () => () => {} }
})

test.each([
  [{ count: 3 }, { page_size: 3 }],
  [{ count: 3, noticeIds: [3, 5] }, { id_arr: '3,5', page_size: 0 }],
])('%j asks for %j', async (entry, data) => {
  reply(0)
  await show(entry)
  expect(sendRequest).toHaveBeenCalledWith({ url: '/api/notice/page', data, async: false, quiet: true })
})

test('notices of the shop open their own page; a refresh that fails keeps them', async () => {
  reply(0, '今晚八折')
  const view = await show({})
  await view.get('a').trigger('click')
  expect(redirectTo).toHaveBeenCalledWith('/pages_tool/notice/detail', { notice_id: 7 })

  reply(-1, '没有')
  setComponentRefresh()
  await flushPromises()
  expect(view.get('a').text()).toBe('今晚八折')
  reply(0, '明晚七折')
  setComponentRefresh()
  await flushPromises()
  expect(view.get('a').text()).toBe('明晚七折')
})

test('notices of the layout follow their link, or show their text', async () => {
  const link = { name: 'GOODS', wap_url: '/pages_tool/goods/list' }
  const view = await show({ sources: 'diy', list: [{ title: '有链接', link }, { title: '空链接', link: {} }, { title: '没链接' }] })
  expect(sendRequest).not.toHaveBeenCalled()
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
