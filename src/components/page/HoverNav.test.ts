// @vitest-environment happy-dom
import { mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { pageKey } from '@/shell/page'
import { pageWith } from '@/testing/openPage'
import HoverNav from './HoverNav.vue'

const stack = vi.hoisted((): object[] => [])
vi.mock('@/shell/stack', () => ({ stack }))
vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const placeNav = (need: boolean) =>
  mount(HoverNav, { props: { need }, global: { provide: { [pageKey as symbol]: pageWith() }, stubs: { teleport: true } } })

test.each([[1, false, true], [2, false, false], [2, true, true]])('with %d pages open and need %s it shows: %s', (pages, need, shows) => {
  stack.length = pages
  expect(placeNav(need).find('button').exists()).toBe(shows)
})

test('unfolded it leads home and to the member centre', async () => {
  const nav = placeNav(true)
  await nav.get('button').trigger('click')
  const [fold, home, member] = nav.findAll('button')
  await home!.trigger('click')
  await member!.trigger('click')
  expect(vi.mocked(redirectTo).mock.calls).toEqual([['/pages_tool/index/index'], ['/pages_tool/member/index']])
  await fold!.trigger('click')
  expect(nav.findAll('button')).toHaveLength(1)
})
