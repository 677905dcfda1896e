import { areaList } from '@vant/area-data'
import type { Region } from '@/types/region'
import { shop } from '../../desk/shop'

// Codes of GB/T 2260: two digits each for province, city and district.
const regions = [areaList.province_list, areaList.city_list, areaList.county_list].flatMap((names, i) =>
  Object.entries(names).map(([code, name]) => ({ id: Number(code), name, level: i + 1 } as Region)))

const parentOf = ({ id, level }: Region) => [0, 0, 10_000, 100].map(span => span && id - id % span)[level]

shop.forAnyone('/api/address/lists', form => regions.filter(region => parentOf(region) === form.number('pid')))
