import { onBackPress } from '@/shell/page'
import { storedIdentity } from '../login/session'
import { redirectTo } from './navigation'

/** A user's step back from this page leads to the member centre, wherever they came from. Escorts go back to the page below. */
export function useBackToMember(): void {
  onBackPress(({ from }) => {
    if (from === 'navigateBack' || storedIdentity() === 'merchant') return false
    redirectTo('/pages_tool/member/index', {}, 'reLaunch')
    return true
  })
}
