// @vitest-environment happy-dom
import { flushPromises, mount } from '@vue/test-utils'
import { expect, test, vi } from 'vitest'
import { redirectTo } from '@/common/page/navigation'
import { stepBackOver } from '@/shell/layers'
import { pageKey } from '@/shell/page'
import { pageWith, placeOnPage } from '@/testing/openPage'
import HoverNav from './HoverNav.vue'

const stack = vi.hoisted((): object[] => [])
vi.mock('@/shell/stack', () => ({ stack }))
vi.mock('@/common/page/navigation', async original => ({ ...await original<object>(), redirectTo: vi.fn() }))

const placeNav = (need: boolean) =>
  mount(HoverNav, { props: { need }, global: { provide: { [pageKey as symbol]: pageWith() }, stubs: { teleport: true } } })

test.each([[1, false, true], [2, false, false], [2, true, true]])('with %d pages open, and `need` set to %s, the navigation is drawn: %s', (pages, need, shows) => {
  stack.length = pages
  expect(placeNav(need).find('button').exists()).toBe(shows)
})

test('the open menu leads home and to the member centre, until a tap or a step back closes it', async () => {
  const { page } = placeOnPage(HoverNav, { props: { need: true } })
  await flushPromises()
  const buttons = () => document.querySelectorAll<HTMLElement>('.hover-nav button')
  const tap = (at: number) => (buttons()[at]!.click(), flushPromises())
  await tap(0)
  await tap(1)
  await tap(2)
  expect(vi.mocked(redirectTo).mock.calls).toEqual([['/pages_tool/index/index'], ['/pages_tool/member/index']])
  await tap(0)
  expect(buttons()).toHaveLength(1)
  await tap(0)
  expect(stepBackOver(page)).toBe(true)
  await flushPromises()
  expect(buttons()).toHaveLength(1)
})
