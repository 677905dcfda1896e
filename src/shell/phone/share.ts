/** Sends a link to a friend by the phone's own menu, which opens at secure addresses alone, and only right upon a tap. */
import { ShellFailure } from '../failure'
import { scriptable } from '../scriptable'
import { setClipboard } from './clipboard'

/** Promises whether the member has the link to send by himself, because this phone has no such menu. Putting the menu away is a cancelled failure. */
export const shareLink = scriptable('shareLink', async (title: string, url: string): Promise<{ copied: boolean }> => {
  try {
    if (navigator.share) {
      // Most programs leave the title out.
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
