import { getCurrentInstance, onBeforeUnmount, onMounted, setTransitionHooks, type Ref } from 'vue'
import { prefersStillness } from './phone/system'
import { sliding } from './stack'

const DURATION = 260

/**
 * Slides a page in from the side when it opens and out when it closes, if `sliding` says so. On a phone that is set to little movement
 * it comes and goes at once, but for the same time the page in sight takes no taps.
 */
export function useSlide(frame: Readonly<Ref<HTMLElement | null>>): void {
  const instance = getCurrentInstance()!
  onMounted(() => {
    if (!sliding.value) return
    if (prefersStillness()) rest(frame.value!)
    else slide(frame.value!, ['translateX(100%)', 'none'])
  })
  onBeforeUnmount(() => {
    if (!sliding.value || frame.value!.matches('.page-hidden')) return
    if (prefersStillness()) return rest(frame.value!.previousElementSibling)
    // These hooks keep the element until it is out of sight. A <TransitionGroup> around all pages would draw each of them anew with every step.
    setTransitionHooks(instance.subTree, {
      mode: undefined, persisted: false, beforeEnter() {}, enter() {}, clone() { return this },
      leave: (element, remove) => slide(element as HTMLElement, ['none', 'translateX(100%)'], remove),
    })
  })
}

function rest(page: Element | null): void {
  page?.setAttribute('data-resting', '')
  setTimeout(() => page?.removeAttribute('data-resting'), DURATION)
}

function slide(page: HTMLElement, transform: string[], done = () => {}): void {
  // Phones of 2022 have no `:has`, by which the style sheet could find the page below.
  const below = page.previousElementSibling
  page.setAttribute('data-sliding', '')
  below?.setAttribute('data-below', '')
  const movement = page.animate({ transform }, { duration: DURATION, easing: 'cubic-bezier(.25, .8, .3, 1)' })
  // iPhones keep an ended animation for as long as it has a listener, and with it the whole page.
  movement.addEventListener('finish', () => {
    page.removeAttribute('data-sliding')
    below?.removeAttribute('data-below')
    done()
  }, { once: true })
}
