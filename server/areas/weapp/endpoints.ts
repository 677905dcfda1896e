import type { ShareCard } from '@/types/site'
import { shop } from '../../desk/shop'
import { site } from '../site/site'

shop.forAnyone('/weapp/api/weapp/share', (form): { data: ShareCard } =>
  ({ data: { title: `${site.site_name}，好物和搭子都在这里`, path: form.text('path'), imageUrl: site.logo_square } }))
