import { setClipboard } from '@/shell/phone/clipboard'
import { showToast } from '../toast'

/** Copies a text to the clipboard, and tells the member whether that has worked. */
export async function copy(text: string | number): Promise<void> {
  if (!String(text).trim()) return showToast({ title: '暂无可复制内容' })
  await setClipboard(String(text)).then(
    () => showToast({ title: '复制成功', icon: 'success' }),
    () => showToast({ title: '复制失败' }),
  )
}
