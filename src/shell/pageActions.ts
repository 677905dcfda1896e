/** Changes that a page makes to the frame around it. */
import { scrollBehavior } from './phone/system'
import { topPage } from './stack'

export function setPageTitle(title: string): void {
  const page = topPage()
  if (page) page.title = title
}

/** Scrolls the top page to a distance from its start, in pixels. */
export function scrollPageTo(top: number, smooth = true): void {
  const page = topPage()
  const area = document.querySelector(`.page-frame:not(.page-hidden) [data-page="${page?.id}"]`)
  if (area) area.scrollTo({ top, behavior: smooth ? scrollBehavior() : 'instant' })
  // A page that has just come back isn't drawn yet; when it is, it scrolls to its `scrollTop`.
  else if (page) page.scrollTop = top
}
