import { redirectTo } from '../page/navigation'
import { storedIdentity } from './session'

/** Opens the member's own page, like "我的" in the bottom navigation. Escorts have another one than users. */
export const openCentre = () => storedIdentity() === 'merchant'
  ? redirectTo('/pages_proxyPlaying/proxyPlaying/proxyPlaying', {}, 'reLaunch')
  : redirectTo('/pages_tool/member/index')
