import type { RegisterConfig } from '@/types/site'
import { shop } from '../../desk/shop'

const rules: RegisterConfig = { third_party: 1, bind_mobile: 0, pwd_len: 6, pwd_complexity: 'number,letter' }

shop.forAnyone('/api/register/config', () => ({ value: rules }))
