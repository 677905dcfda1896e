/** The layouts of decorated pages, as the shop holds them: one by its number or its name. */
import type { DiyData, DiyImageAdsEntry } from '@/types/diy'
import { img } from '../images'
import { onlyZero } from '../ask'
import { askEarly, askUnlessEarly } from '../firstQuestion'

export const HOME_LAYOUT = 'DIY_VIEW_INDEX'
export const MEMBER_LAYOUT = 'DIY_VIEW_MEMBER_INDEX'

/** The message on pages that the shop has never decorated. */
export const NO_LAYOUT = '未配置自定义页面数据'

export const expectHomeLayout = () => askEarly('/api/diyview/info', { id: '0', name: HOME_LAYOUT }, ({ value }) => {
  const adverts = (JSON.parse(value!) as DiyData).value!.find(entry => entry.componentName === 'ImageAds') as DiyImageAdsEntry
  return img(adverts.list![0]!.imageUrl)
})

export const fetchLayout = (id: string, name: string, quiet: boolean) =>
  askUnlessEarly('/api/diyview/info', { id, name }, quiet ? 'quiet' : undefined).then(onlyZero)
