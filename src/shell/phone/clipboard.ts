import { ShellFailure } from '../failure'
import { scriptable } from '../scriptable'

export const setClipboard = scriptable('setClipboard', async (text: string): Promise<void> => {
  try {
    if (navigator.clipboard) return await navigator.clipboard.writeText(text)
  } catch { /* refused without a tap or a secure address: the older way may still serve */ }
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position:fixed;opacity:0'
  document.body.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  if (!copied) throw new ShellFailure('setClipboard:fail')
})
