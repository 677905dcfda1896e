/** What a page may ask of the frame around it. */
import { topPage } from './stack'

export function setPageTitle(title: string): void {
  const page = topPage()
  if (page) page.title = title
}

export function setNavigationBarColor(text: string, background: string): void {
  const page = topPage()
  if (page) page.barColors = { text, background }
}

/** Scrolls the top page to a distance from its start, in pixels. */
export function scrollPageTo(top: number, smooth = true): void {
  document.querySelector(`[data-page="${topPage()?.id}"]`)?.scrollTo({ top, behavior: smooth ? 'smooth' : 'instant' })
}
