import { store } from '@/store/state'
import { redirectTo, type OpenMode } from '../page/navigation'
import type { Route } from '../page/pageTable'
import { openLogin } from './session'

/** Opens a page that only members have; a guest logs in on the way. */
export const openForMember = (route: Route, mode?: OpenMode) => store.token ? redirectTo(route, {}, mode) : openLogin(route)
