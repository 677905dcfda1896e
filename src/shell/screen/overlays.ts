/** Messages above all pages. */
import { shallowRef } from 'vue'
import { ShellFailure } from '../failure'
import { scriptable } from '../scriptable'

export interface Toast {
  title: string
  icon: 'none' | 'success' | 'error' | 'loading'
  /** Milliseconds. A long message stays until it can be read. */
  duration: number
  /** Taps don't reach the page meanwhile. */
  mask: boolean
}

export interface Modal {
  title: string
  content: string
  showCancel: boolean
  cancelText: string
  confirmText: string
  /** Colour of the confirming button's text; without it the button has the theme's colours. */
  confirmColor?: string
}

export const toast = shallowRef<Toast>()
export const loading = shallowRef<{ title: string, mask: boolean }>()
export const modal = shallowRef<Modal & { answer(confirm: boolean): void }>()
export const actionSheet = shallowRef<{ itemList: string[], answer(index: number): void }>()

/** Milliseconds that it takes to read a character, and a whole message at most. */
const READING = 150
const LONGEST = 5000

let toastTimer: ReturnType<typeof setTimeout> | undefined

/** Shows a short message. It also ends the loading indicator, since it mostly tells how the wait has ended. */
export const showToast = scriptable('showToast', (options: Partial<Toast>): void => {
  hideLoading()
  clearTimeout(toastTimer)
  const shown = toast.value = { title: '', icon: 'none', duration: 1500, mask: false, ...options }
  // One that blocks taps ends in time.
  const reading = shown.mask ? 0 : Math.min(shown.title.length * READING, LONGEST)
  toastTimer = setTimeout(hideToast, Math.max(shown.duration, reading))
})

export function hideToast(): void {
  toast.value = undefined
}

export function showLoading({ title = '', mask = false } = {}): void {
  loading.value = { title, mask }
}

export function hideLoading(): void {
  loading.value = undefined
}

/** Asks the member a question, and resolves to whether they confirmed. Questions come one by one; one closes by itself when `until` settles. */
export const showModal = scriptable('showModal', ({ until, ...options }: Partial<Modal> & { until?: Promise<unknown> }): Promise<{ confirm: boolean }> => {
  const shown = modals.then(() => new Promise<{ confirm: boolean }>(resolve => {
    const mine = modal.value = {
      title: '', content: '', showCancel: true, cancelText: '取消', confirmText: '确定', ...options,
      answer(confirm) {
        modal.value = undefined
        resolve({ confirm })
      },
    }
    void until?.then(() => modal.value === mine && mine.answer(false))
  }))
  modals = shown
  return shown
})
let modals: Promise<unknown> = Promise.resolve()

/** Resolves to the index of the item that the member chose. Closing the list is a cancelled failure. @public */
export const showActionSheet = scriptable('showActionSheet', (itemList: string[]): Promise<number> =>
  new Promise((resolve, reject) => {
    actionSheet.value = {
      itemList,
      answer(index) {
        actionSheet.value = undefined
        if (index < 0) reject(new ShellFailure('showActionSheet:fail cancel', { cancelled: true }))
        else resolve(index)
      },
    }
  }))
