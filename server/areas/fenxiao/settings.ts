/** The shop's settings for distribution. */
import type { FenxiaoLevel } from '@/types/fenxiao'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'

export const settings = remember(() => ({
  /** Tiers that earn; 0 switches it off. */
  level: 2,
  is_apply: 1 as 0 | 1,
  is_examine: 1 as 0 | 1,
  /** The condition for becoming a distributor: 2 a number of orders, 3 an amount spent, 4 one of these goods, 0 none. */
  condition: 0,
  orders: 3,
  /** Cents. */
  spent: 100_00,
  goods: [101, 102, 105, 106, 141],
}))

control('fenxiao/settings', 'Sets how many tiers earn (0 for none), whether members apply and are reviewed, and what they must have bought.', {
  level: 2, is_apply: ['yes', 'no'], is_examine: ['yes', 'no'], condition: ['none', 'orders', 'amount', 'goods'],
}, ({ level, is_apply, is_examine, condition }) => Object.assign(settings, {
  level, is_apply: is_apply === 'yes' ? 1 : 0, is_examine: is_examine === 'yes' ? 1 : 0,
  condition: { none: 0, orders: 2, amount: 3, goods: 4 }[condition],
}))

const asksNothing = {
  one_fenxiao_order_num: 0, one_fenxiao_total_order: '0.00', one_fenxiao_order_money: '0.00', order_num: 0, order_money: '0.00',
  one_child_num: 0, one_child_fenxiao_num: 0,
}
type Rates = [one: string, two: string, three: string]
const step = (level_num: number, level_name: string, [one_rate, two_rate, three_rate]: Rates, terms: Partial<FenxiaoLevel>): FenxiaoLevel => ({
  ...asksNothing, level_id: 21 + level_num, level_num, level_name, one_rate, two_rate, three_rate, upgrade_type: 2, ...terms,
})

/** Every distributor begins at the first level. Other members see its commission, too. */
export const levels: FenxiaoLevel[] = [
  step(0, '初级分销', ['3', '1', '0.5'], {}),
  step(1, '青铜推广官', ['5', '2', '1'], { one_child_num: 5, order_num: 2, upgrade_type: 1 }),
  step(2, '白银推广官', ['8', '3', '1.5'], { one_fenxiao_order_num: 30, one_fenxiao_total_order: '8000.00', one_child_fenxiao_num: 2, one_child_num: 10 }),
  step(3, '黄金推广官', ['10', '4', '2'], {
    one_fenxiao_order_num: 100, one_fenxiao_order_money: '2000.00', order_money: '1000.00', one_child_fenxiao_num: 10,
  }),
]
