/** A page for composables and components to live on, without the runtime that opens real ones. */
import { enableAutoUnmount, mount } from '@vue/test-utils'
import { defineComponent, reactive, type Component } from 'vue'
import { afterEach } from 'vitest'
import { listeners, pageKey, type Page } from '@/shell/page'
import { stack } from '@/shell/stack'

enableAutoUnmount(afterEach)

/** A page that is on top, with the fields that a test gives it. */
export const pageWith = (known: Partial<Page> = {}) => reactive({
  id: 'page', route: 'pages_tool/goods/list', query: {}, title: '', shown: true, depth: 0, scrollTop: 0, refreshing: false,
  style: {}, listeners: listeners(), ...known,
}) as Page

/** Opens a page that uses a composable: `const { used: hall, show } = openPage(useOrderHall)`. */
export function openPage<Used>(use: () => Used, known?: Partial<Page>) {
  let used!: Used
  const { view, ...rest } = placeOnPage(defineComponent({ setup: () => (used = use(), () => null) }), {}, known)
  return { used, view, ...rest }
}

/** Opens a page that holds a component; `options` are those of `mount`. */
export function placeOnPage<View extends Component>(component: View, options: Parameters<typeof mount<View>>[1] = {}, known?: Partial<Page>) {
  const page = pageWith(known)
  stack.splice(0, stack.length, page)
  // The page's panels are drawn here.
  document.body.append(Object.assign(document.createElement('div'), { id: `layer-${page.id}` }))
  const view = mount(component, { ...options as object, global: { ...options.global, provide: { [pageKey as symbol]: page } } } as never)
  return {
    page,
    view,
    /** The page comes back to the top. */
    show() {
      page.shown = true
      page.listeners.show.forEach(run => run())
    },
    /** Another page covers it. */
    hide() {
      page.shown = false
      page.listeners.hide.forEach(run => run())
    },
    pullDown: () => page.listeners.pullDownRefresh.forEach(run => run()),
    /** Steps back, and tells whether the page stays open. */
    back: () => [...page.listeners.backPress].map(run => run({ from: 'backbutton' })).includes(true),
    leave() {
      page.shown = false
      page.listeners.unload.forEach(run => run())
      view.unmount()
    },
  }
}
