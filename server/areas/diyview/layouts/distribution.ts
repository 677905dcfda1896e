/** Goods to recommend to friends. The page is for members alone. */
import type { DiyActivityGoodsEntry, DiyData } from '@/types/diy'
import { activityGoods, links, title } from './blocks'

/**
 * Built once, when the module loads, and handed out as the same object each time, so callers must
 * not change it. The two lists differ in template and in how names wrap.
 */
export const distribution: DiyData = {
  global: { title: '分销好物', navBarSwitch: true, navStyle: '1', topNavColor: '#ffffff', textNavColor: '#303133', pageBgColor: '#f7f7f7' },
  value: [
    title('推荐给朋友', '成交就有佣金', links.goods),
    activityGoods<DiyActivityGoodsEntry>('FenxiaoGoodsList', 'row1-of1', '', { count: 4 }),
    activityGoods<DiyActivityGoodsEntry>('FenxiaoGoodsList', 'row1-of2', '', { count: 4, nameLineMode: 'multiple' }),
  ],
}
