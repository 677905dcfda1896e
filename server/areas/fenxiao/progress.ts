/** The counts that distributors have reached, and the levels to which they rise by them. */
import type { FenxiaoCounters, FenxiaoLevel } from '@/types/fenxiao'
import { lastDuty } from '../../desk/duties'
import { moneyText } from '../../desk/money'
import { broughtBy } from '../member/members'
import { commissionsFor } from './commissions'
import { allDistributors, distributorOf, purchasesOf, spentOn } from './distributors'
import { levels } from './settings'

export function countersOf(member: { member_id: number }): FenxiaoCounters {
  const [own, brought] = [purchasesOf(member), broughtBy(member)]
  const direct = [...own, ...brought.flatMap(({ member }) => purchasesOf(member))]
  const earned = commissionsFor(member).filter(({ tier, back }) => tier === 1 && !back)
  return {
    one_fenxiao_order_num: direct.length, one_fenxiao_total_order: moneyText(spentOn(direct)),
    one_fenxiao_order_money: moneyText(earned.reduce((sum, { cents }) => sum + cents, 0)),
    order_num: own.length, order_money: moneyText(spentOn(own)),
    one_child_num: brought.length, one_child_fenxiao_num: brought.filter(({ member }) => distributorOf(member)).length,
  }
}

const conditions = [
  'one_fenxiao_order_num', 'one_fenxiao_total_order', 'one_fenxiao_order_money', 'order_num', 'order_money', 'one_child_num', 'one_child_fenxiao_num',
] as const

function isReached(level: FenxiaoLevel, counters: FenxiaoCounters): boolean {
  const tasks = conditions.filter(condition => Number(level[condition]) > 0).map(condition => Number(counters[condition]) >= Number(level[condition]))
  return level.upgrade_type === 1 ? tasks.some(Boolean) : tasks.every(Boolean)
}

/** Distributors rise as soon as they have reached the next level, and never lose one. */
lastDuty(() => {
  for (const distributor of allDistributors()) {
    while (levels[distributor.level + 1] && isReached(levels[distributor.level + 1]!, countersOf(distributor))) distributor.level++
  }
})
