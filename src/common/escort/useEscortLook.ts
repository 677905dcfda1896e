import { computed } from 'vue'
import { store } from '@/store/state'
import { isEscort } from './escort'
import { storedIdentity } from '../login/session'

/** Pages that users and escorts share are dark for escorts. */
export const useEscortLook = () => computed(() =>
  storedIdentity() === 'merchant' || isEscort() || store.tabBarList?.backgroundColor?.toLowerCase() === '#181526')
