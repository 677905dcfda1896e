import { setClipboard } from '@/shell/phone/clipboard'
import { showToast } from '../toast'

/** Lets the member take a text along, and says whether he has it. */
export async function copy(text: string | number): Promise<void> {
  if (!String(text).trim()) return showToast({ title: '暂无可复制内容' })
  await setClipboard(String(text)).then(
    () => showToast({ title: '复制成功', icon: 'success' }),
    () => showToast({ title: '复制失败' }),
  )
}
