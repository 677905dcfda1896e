/** Links that can be followed by finger, by key and by voice, on any element. */
import type { DiyLink } from '@/types/navigation'
import { img } from '../images'
import { pageTitle } from '../lang'
import { diyRedirectTo, normalizePageRoute, rewriteLegacyTabUrl, wayOf } from './navigation'

/** Makes a link of an element: `<span v-bind="followable(open)">`. Keys pressed on a button or another link within it are theirs alone. */
export const followable = (follow: () => void) => ({
  role: 'link',
  tabindex: 0,
  onClick(event: Event) {
    event.stopPropagation()
    follow()
  },
  onKeydown(event: KeyboardEvent) {
    if (event.key === 'Enter' && event.target === event.currentTarget) (event.target as HTMLElement).click()
  },
})

/** For a picture beside a link that leads to the same place: it can be tapped, while keyboards and screen readers pass over it. */
export const alsoFollowable = (follow: () => void) => ({ ...followable(follow), tabindex: -1, ariaHidden: true })

type Link = DiyLink | null | undefined

/** The same for a link of the shop; an element whose link leads nowhere stays as it is. */
export const linkTo = (link: Link, follow = diyRedirectTo) => wayOf(link) ? followable(() => follow(link)) : {}

/** The name of a link without words: the shop's title, or else that of the page that it opens. */
export const linkName = (link: Link) =>
  link?.title || pageTitle(normalizePageRoute(rewriteLegacyTabUrl(link?.wap_url ?? ''))) || ''

/** A picture of the shop that may lead somewhere: `<img v-bind="linkedPicture(advert)">`. */
export const linkedPicture = ({ imageUrl, link }: { imageUrl?: string, link?: Link }) =>
  ({ src: img(imageUrl), alt: wayOf(link) ? linkName(link) : '', ...linkTo(link) })
