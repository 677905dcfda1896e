import * as overlays from '@/shell/screen/overlays'

/** When the shop gives no reason that could be shown. */
export const NO_REASON = '服务器繁忙，请稍后再试'

/** When the shop couldn't be reached. */
export const NO_ANSWER = '网络异常，请稍后再试'

/** When the shop has accepted a question, and answers nothing. */
export const NO_DATA = '未获取到相关信息'

/** When the shop has done something and says nothing of it. */
export const DONE = '操作成功'

/** A short message; no icon and 1500 ms unless given. `success` is called at once. */
export function showToast({ success, ...toast }: Partial<overlays.Toast> & { success?: () => void } = {}): void {
  overlays.showToast('title' in toast ? { ...toast, title: toast.title || NO_REASON } : toast)
  success?.()
}

/** Says why something doesn't come: once, however often a page then asks for it by itself. */
export function complaint() {
  let told = false
  return {
    tell(title: string): void {
      if (!told) showToast({ title })
      told = true
    },
    /** It has come, or the member asks for it himself. */
    end: () => void (told = false),
  }
}
