import { shop } from '../../desk/shop'
import { site } from './site'

// The reply's code says it all: a closed shop answers nothing else.
shop.forAnyone('/api/site/status', () => null)

shop.forAnyone('/api/site/shopcontact', () => ({ mobile: site.site_tel }))
