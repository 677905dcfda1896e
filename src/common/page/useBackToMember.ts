import { onBackPress } from '@/shell/page'
import { redirectTo } from './navigation'

/** A step back from this page leads to the member centre, wherever the member came from. */
export function useBackToMember(): void {
  onBackPress(({ from }) => {
    if (from === 'navigateBack') return false
    redirectTo('/pages_tool/member/index', {}, 'reLaunch')
    return true
  })
}
