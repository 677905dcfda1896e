/** Sends a link to a friend by the phone's own menu. That opens only at secure addresses, and only right after a tap. */
import { ShellFailure } from '../failure'
import { scriptable } from '../scriptable'
import { setClipboard } from './clipboard'

/** On a phone without the menu the link is `copied`, so that the member can send it. Closing the menu is a cancelled failure. */
export const shareLink = scriptable('shareLink', async (title: string, url: string): Promise<{ copied: boolean }> => {
  try {
    if (navigator.share) {
      // Most apps that take the link leave its title out, so the text says it too.
      await navigator.share({ title, text: title, url })
      return { copied: false }
    }
  } catch (cause) {
    // The menu of an earlier tap may still be open.
    const cancelled = cause instanceof DOMException && ['AbortError', 'InvalidStateError'].includes(cause.name)
    if (cancelled) throw new ShellFailure('shareLink:fail cancel', { cancelled })
  }
  await setClipboard(url)
  return { copied: true }
})
