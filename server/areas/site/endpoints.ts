import { shop } from '../../desk/shop'
import { site } from './site'

// The code of the reply is all that counts: a closed shop refuses this request like every other.
shop.forAnyone('/api/site/status', () => null)

shop.forAnyone('/api/site/shopcontact', () => ({ mobile: site.site_tel }))
