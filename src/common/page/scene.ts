/** Reads the parameters that a link or a scanned code gives to the page that it opens. */
import { watch } from 'vue'
import { decoded } from '@/shell/address'
import { onLoad, onShow, usePage } from '@/shell/page'
import { getStorage, setStorage } from '@/shell/phone/storage'
import { store } from '@/store/state'
import { onSourceMember } from './sharing'

type Query = Readonly<Record<string, string | undefined>>

/** A code's "scene": entries of a key, "-" and a value, joined by "&". A further "-" ends the value. */
export function readScene(scene: string | undefined): ReadonlyMap<string, string> {
  return new Map(decoded(scene ?? '').split('&').map(entry => {
    const [key = '', value = ''] = entry.split('-')
    return [key, value]
  }))
}

/** The number of a record; 0 for everything else. */
export const recordId = (text: string | undefined) => /^\d{1,15}$/.test(text ?? '') ? Number(text) : 0

/**
 * Reads the parameters of a page. Given several names for one parameter, it takes the first that has a value. The parameters of a
 * scanned code go before those of the link.
 */
export function readLink(query: Query) {
  const scene = readScene(query.scene)
  const values = (names: string[]) => [...names.map(name => scene.get(name)), ...names.map(name => query[name])]
  return {
    text: (...names: string[]) => values(names).find(Boolean) ?? '',
    /** 0 when none is given. */
    id: (...names: string[]) => values(names).map(recordId).find(Boolean) ?? 0,
  }
}

/** Remembers the member whose share has led to the page. Once the visitor is logged in, the shop notes this member as their inviter. */
export function useReferral(): void {
  const page = usePage()

  onLoad(query => {
    const scene = readScene(query.scene)
    const referrer = recordId(scene.get('m')) || readLink(query).id('source_member')
    if (referrer) setStorage('source_member', referrer)
    if (scene.has('is_test')) setStorage('is_test', 1)
  })

  function bind() {
    const referrer = recordId(String(getStorage('source_member')))
    if (referrer && store.token) void onSourceMember(referrer)
  }
  onShow(bind)
  watch(() => store.token !== '', loggedIn => {
    if (loggedIn && page.shown) bind()
  })
}
