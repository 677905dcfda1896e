/** The tasks that lead a distributor to a level, and the progress that the distributor has made. */
import type { FenxiaoCounters, FenxiaoLevel, FenxiaoWords } from '@/types/fenxiao'
import { fromCents, toCents } from '../values/cents'

interface UpgradeTask {
  title: string
  desc: string
  tips: string
  /** The target as it is shown, and below it how far the distributor has come. */
  condition: string
  value: string
  /** Per cent, with two decimals. */
  progress: string
  done: boolean
}

type Condition = keyof FenxiaoCounters

interface Kind {
  title: string
  /** The task in words. */
  desc: (target: string, account: string) => string
  /** Says what counts for the task. */
  counts: (account: string) => string
  /** The target, which a level's own page adds to `counts`. */
  goal: (target: string) => string
  isMoney?: boolean
}

const orders = { title: '下级消费' }
const own = { title: '自身消费' }
const friends = { title: '邀请好友' }

/** In the order in which they are shown. */
const kinds: Record<Condition, Kind> = {
  one_fenxiao_order_num: {
    ...orders, desc: target => `下级消费单数满${target}单`,
    counts: () => '分销商自己购买和自己推荐的直属会员购买的订单次数', goal: target => `达到${target}单`,
  },
  one_fenxiao_total_order: {
    ...orders, desc: target => `下级消费金额满${target}元`, isMoney: true,
    counts: () => '分销商自己购买和推荐的直属会员购买的订单的总额', goal: target => `达到${target}元`,
  },
  one_fenxiao_order_money: {
    ...orders, desc: (target, account) => `下级消费产生${account}总额满${target}元`, isMoney: true,
    counts: account => `分销商自己购买和自己推荐的直属会员购买的订单${account}总额`, goal: target => `达到${target}元`,
  },
  order_num: { ...own, desc: target => `自身消费单数满${target}单`, counts: () => '分销商自己购买的订单次数', goal: target => `达到${target}单` },
  order_money: {
    ...own, desc: target => `自身消费金额满${target}元`, counts: () => '分销商自己购买的订单总额', goal: target => `满足${target}元`, isMoney: true,
  },
  one_child_num: {
    ...friends, desc: target => `邀请好友人数达到${target}人`,
    counts: () => '分销商的直属下级会员人数', goal: target => `达到${target}人（包含已经申请成为分销商的）`,
  },
  one_child_fenxiao_num: {
    ...friends, desc: target => `邀请好友成为分销商人数达到${target}人`, counts: () => '分销商的直属下级分销商人数', goal: target => `达到${target}人`,
  },
}

export interface LevelTasks {
  task: UpgradeTask[]
  complete: number
  /** How many of the tasks have to be done. */
  task_num: number
  /** Any one of them is enough. */
  any: boolean
}

/** The distribution centre gives `words`. A level's own page gives none, and tells the target together with what counts. */
export function levelInfo(level: FenxiaoLevel, reached: FenxiaoCounters, words?: FenxiaoWords): LevelTasks {
  const account = words ? words.account ?? '' : '佣金'
  const task = (Object.entries(kinds) as [Condition, Kind][]).flatMap(([condition, { title, desc, counts, goal, isMoney }]): UpgradeTask[] => {
    const [target, value] = [Number(level[condition]), Number(reached[condition])]
    if (!(target > 0)) return []
    const shown = isMoney ? fromCents(toCents(level[condition])) : String(level[condition])
    const progress = (Math.min(1, value / target || 0) * 100).toFixed(2)
    const more = words ? (condition === 'one_child_num' ? '（包含已经申请成为分销商的）' : '') : goal(shown)
    return [{ title, desc: desc(shown, account), tips: counts(account) + more, condition: shown, value: String(reached[condition]), progress, done: progress === '100.00' }]
  })
  const any = level.upgrade_type === 1
  return { task, complete: task.filter(({ done }) => done).length, task_num: any ? 1 : task.length, any }
}
