/** The shop's name, logo and telephone. */
import type { SiteInfo } from '@/types/site'

export const site = {
  site_id: 1, site_name: '塔汶游伴小铺', logo_square: 'upload/brand/tawen.png', site_tel: '0571-88001234',
} satisfies SiteInfo
