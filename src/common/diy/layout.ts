/** The layouts of decorated pages, as the shop holds them: one by its number or its name. */
import { now } from '@/shell/phone/clock'
import { getImageInfo } from '@/shell/screen/images'
import { store } from '@/store/state'
import type { DiyData, DiyImageAdsEntry } from '@/types/diy'
import { img } from '../images'
import { ask, onlyZero } from '../ask'

export const HOME_LAYOUT = 'DIY_VIEW_INDEX'
export const MEMBER_LAYOUT = 'DIY_VIEW_MEMBER_INDEX'

const layoutOf = (id: string, name: string, quiet: boolean) => ask('/api/diyview/info', { id, name }, quiet && 'quiet').then(onlyZero)

const storeId = () => (store.globalStoreInfo ?? store.defaultStoreInfo)?.store_id

/** A start takes no longer; what comes after it wants the layout as it is then. */
const START = 10_000

let expected: { begun: number, token: string, store_id?: number, reply: ReturnType<typeof layoutOf> } | undefined

/** At a start the home page's layout sets out beside the site configuration, and with it the picture that is the largest on the first screen. */
export function expectHomeLayout(): void {
  if (expected) return
  expected = { begun: now(), token: store.token, store_id: storeId(), reply: layoutOf('0', HOME_LAYOUT, true) }
  expected.reply.then(({ data }) => {
    const { value } = JSON.parse(data!.value!) as DiyData
    const adverts = value!.find(entry => entry.componentName === 'ImageAds') as DiyImageAdsEntry
    return getImageInfo(img(adverts.list![0]!.imageUrl))
  }).catch(() => {})
}

export async function fetchLayout(id: string, name: string, quiet: boolean): ReturnType<typeof layoutOf> {
  const early = expected
  expected = undefined
  // Who names no store is answered for the default one.
  const fits = early && id === '0' && name === HOME_LAYOUT && early.token === store.token && [undefined, storeId()].includes(early.store_id)
  const reply = fits && now() - early.begun < START ? await early.reply : undefined
  return reply?.data ? reply : layoutOf(id, name, quiet)
}
