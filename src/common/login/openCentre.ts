import { redirectTo } from '../page/navigation'
import { storedIdentity } from './session'

/** Opens what "我的" at the foot of his pages opens: for escorts that is a page of their own. */
export const openCentre = () => storedIdentity() === 'merchant'
  ? redirectTo('/pages_proxyPlaying/proxyPlaying/proxyPlaying', {}, 'reLaunch')
  : redirectTo('/pages_tool/member/index')
