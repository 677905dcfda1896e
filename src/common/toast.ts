import * as overlays from '@/shell/screen/overlays'

/** When the shop gives no reason that could be shown. */
export const NO_REASON = '服务器繁忙，请稍后再试'

/** When the shop couldn't be reached. */
export const NO_ANSWER = '网络异常，请稍后再试'

/** When the shop has accepted a question, but sent no data. */
export const NO_DATA = '未获取到相关信息'

/** When the shop has done something, but sent no message. */
export const DONE = '操作成功'

/** A short message; no icon and 1500 ms unless given. `success` is called at once. */
export function showToast({ success, ...toast }: Partial<overlays.Toast> & { success?: () => void } = {}): void {
  overlays.showToast('title' in toast ? { ...toast, title: toast.title || NO_REASON } : toast)
  success?.()
}

/** Tells the member why something doesn't load, but only once, however often a page asks for it again by itself. */
export function complaint() {
  let told = false
  return {
    tell(title: string): void {
      if (!told) showToast({ title })
      told = true
    },
    /** To be called when it has loaded, or when the member asks for it. */
    end: () => void (told = false),
  }
}
