/** Who the shop is and where. */
import type { SiteInfo } from '@/types/site'
import type { StoreInfo } from '@/types/store'

export const site: SiteInfo = {
  site_id: 1, site_name: '塔汶游伴小铺', logo_square: 'upload/brand/tawen.png', site_tel: '0571-88001234',
}

export const defaultStore: StoreInfo = {
  store_id: 1, store_name: '塔汶游伴小铺（西湖店）', store_image: 'upload/store/xihu.jpg',
  latitude: '30.274150', longitude: '120.155150', show_address: '浙江省杭州市西湖区文三路 90 号 1 层',
}
