import { ShellFailure } from '@/shell/failure'
import type { Page } from '@/shell/page'
import { shareLink } from '@/shell/phone/share'
import { config } from '../config'
import { showToast } from '../toast'

/** Sends a friend the link in a page's share record. Asking the page for that record is also what makes it count the share. */
export async function sendPage({ listeners }: Page): Promise<void> {
  const [tellRecord] = listeners.share
  const { title, path } = tellRecord!()
  try {
    const { copied } = await shareLink(title, /^https?:/.test(path) ? path : config.h5Domain + path)
    if (copied) showToast({ title: '链接已复制，快去发给好友吧' })
  } catch (failure) {
    if (!(failure instanceof ShellFailure && failure.cancelled)) showToast({ title: '分享失败，请稍后重试' })
  }
}
