/** The drawer of tools is opened from anywhere on its page. */
import { onBeforeUnmount } from 'vue'

const MEMBER_OPEN_TOOL_DRAWER = new Set<() => void>()

export const openMemberToolMenu = () => MEMBER_OPEN_TOOL_DRAWER.forEach(heed => heed())

export function onMemberToolMenu(heed: () => void): void {
  MEMBER_OPEN_TOOL_DRAWER.add(heed)
  onBeforeUnmount(() => MEMBER_OPEN_TOOL_DRAWER.delete(heed))
}
