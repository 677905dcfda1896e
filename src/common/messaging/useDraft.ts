/** The text that the member is writing in a chat. It is in the field again when they come back, even after a reload. */
import { computed, reactive, ref } from 'vue'
import { keep, recall } from './memberMemory'

/** `chat` tells the member's chats apart. */
export function useDraft(chat: string) {
  const kept = () => recall('chat_drafts')[chat] ?? ''
  const written = ref(kept())
  const text = computed({
    get: () => written.value,
    set(now) {
      written.value = now
      const { [chat]: _, ...others } = recall('chat_drafts')
      keep('chat_drafts', now ? { ...others, [chat]: now } : others)
    },
  })
  return reactive({
    text,
    /** Returns a text that couldn't be sent to the field, unless the member has gone on writing. The page may have been left by then. */
    takeBack: (unsent: string) => void (written.value || kept() || (text.value = unsent)),
  })
}
