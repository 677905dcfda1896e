/** Companion orders from before the shop opened. */
import { orderStatus } from '@/types/order'
import { now } from '../../desk/clock'
import { skillOf } from '../goods/catalogue'
import { allMembers } from '../member/members'
import { newCompanionOrder, type CompanionWish, type Order } from './record'

/**
 * Belongs to the row of 31 minutes ago, which takes it up by its property name. Renaming this
 * constant means changing that row as well.
 */
const buyer_message = '希望全程开麦，声音温柔一点，节奏别太快。主要想把赛季任务做完：先打两局娱乐模式热身，再带三局排位，输了也没关系但不要甩锅；'
  + '我玩辅助，打野和中路都可以给你。中途可能要接一个快递电话，大概五分钟。结束以后帮我复盘一下最后两局的团战站位，谢谢老师！'

/**
 * What a buyer asks for, with his nickname in place of his member number, plus how far the order
 * has come. The nickname is turned into the number when the orders are made.
 */
interface Row extends Omit<CompanionWish, 'member_id'> {
  /**
   * Counted back from the moment the orders are made, so that they look equally fresh whenever the
   * shop starts.
   */
  minutesAgo: number
  /**
   * Must be the exact nickname of a member, or building the orders fails.
   */
  buyer: string
  /**
   * The escort who has taken the order; without it the order is still open. `goods_dailian_id` is
   * something else: the escort whom the buyer asked for, who may not have taken it yet.
   */
  dailian_id?: number
  /**
   * Set it together with `dailian_id`; otherwise the order would be completed without ever having
   * been taken.
   */
  completed?: boolean
}

/** 1002 and 1003 are the escorts. */
const rows: Row[] = [
  { minutesAgo: 2980, buyer: '晚风吹过夏', category_id: 3, service: '排位上分', hours: 3, price: 3500, name: '晚风', game_region: '华东一区', dailian_id: 1002, completed: true },
  { minutesAgo: 1560, buyer: '今天也要早睡', category_id: 15, service: '组队开黑', hours: 1.5, price: 2800, name: '早睡早起', game_region: '云桌大厅', dailian_id: 1002, completed: true },
  { minutesAgo: 1490, buyer: '糖炒栗子', category_id: 13, service: '赛道教学', hours: 2, price: 4000, name: '栗子', game_region: '滨海赛区', dailian_id: 1003, completed: true },
  { minutesAgo: 74, buyer: '小满不加班', category_id: 3, service: '娱乐陪玩', kind: '甜蜜单', hours: 2, price: 4800, name: '小满', game_sn: 'FJ-20871', game_region: '华东一区', buyer_message: '下班放松局，聊天为主', dailian_id: 1002 },
  { minutesAgo: 66, buyer: '山野来信', category_id: 72, service: '物资护航', hours: 2, price: 5200, name: '山野', game_sn: '7710-3342', game_region: '末班车站', dailian_id: 1003 },
  { minutesAgo: 58, buyer: '拾光者', category_id: 8, service: '星图探索', hours: 4, price: 3000, name: '拾光', game_sn: 'XH-558120', game_region: '猎户悬臂', buyer_message: '一起把第三星区的图鉴补完' },
  { minutesAgo: 51, buyer: '阿肆同学', category_id: 15, service: '残局陪练', hours: 1, price: 2600, name: '阿肆', game_region: '云桌大厅' },
  { minutesAgo: 43, buyer: '2046', category_id: 5, service: '机甲配装指导', hours: 2, price: 4500, name: '躺平机师', game_sn: 'TJ-004417', game_region: '熔炉大区', buyer_message: '新手，想学近战流' },
  { minutesAgo: 37, buyer: '橘子汽水', category_id: 13, service: '双人接力赛', kind: '甜蜜单', hours: 1.5, price: 5000, name: '橘子汽水', game_sn: '1390-7788', game_region: '滨海赛区', buyer_message: '声音好听的优先，可以教漂移就更好了' },
  { minutesAgo: 31, buyer: '不吃香菜', category_id: 72, service: '新人护航', hours: 3, price: 4200, name: '不吃香菜', game_sn: '7710-9001', game_region: '末班车站', buyer_message },
  { minutesAgo: 26, buyer: '南巷有猫', category_id: 3, service: '排位上分', hours: 5, price: 3800, name: '南巷', game_sn: 'FJ-90233', game_region: '华南二区', buyer_message: '目前铂金三，想上钻石' },
  { minutesAgo: 19, buyer: '小满不加班', category_id: 3, goods_dailian_id: 1002, service: '温柔陪玩', kind: '普通基础单', hours: 2, price: 4800, name: '小满', game_sn: 'FJ-20871', game_region: '华东一区', buyer_message: '还是上次的队伍，等你上线' },
  { minutesAgo: 15, buyer: '云上旅人', category_id: 8, service: '舰队副本', hours: 2, price: 3600, name: '云上旅人', game_sn: 'XH-660931', game_region: '天琴港' },
  { minutesAgo: 11, buyer: '半糖去冰', category_id: 72, service: '夜间护航', hours: 2, price: 5600, name: '半糖', game_sn: '7710-2218', game_region: '末班车站', buyer_message: '要熟悉北站台路线' },
  { minutesAgo: 7, buyer: '凌晨两点半', category_id: 5, service: '竞技场双排', hours: 3, price: 4400, name: '两点半', game_sn: 'TJ-118250', game_region: '熔炉大区' },
  { minutesAgo: 3, buyer: '青柠不酸', category_id: 3, service: '英雄教学', hours: 1, price: 4000, name: '青柠', game_sn: 'FJ-31507', game_region: '华东一区', buyer_message: '想学两个打野英雄，会开麦' },
]

/** Further orders of escorts, by how many hours ago they were taken. */
const busy: [escort: string, category_id: number, hoursAgo: number[]][] = [
  ['程野', 72, [1, 5, 20, 30, 55, 130, 300, 500, 900]], ['顾南枝', 72, [2, 26, 50, 140, 310, 620]], ['陆星河', 72, [4, 28, 75, 200, 700]],
  ['秦朗', 72, [3, 90, 410]], ['白露', 72, [29, 52, 330]], ['宋予', 72, [100, 800]], ['楚云深', 72, [22, 260]], ['乔一', 72, [640]],
  ['苏念', 3, [2, 21, 27, 70, 150, 400]], ['唐果', 3, [1, 25, 49, 220]], ['林晚照', 3, [6, 95, 350]], ['裴时安', 3, [31, 520]],
]

/**
 * Makes one row for each start time. The buyer is the one at the same position in `rows`, so no
 * escort may have more times than `rows` has entries: nine against sixteen now. The fourth buyer,
 * to whom the fixed rows already give orders, is replaced by another. Orders taken more than 3
 * hours ago count as completed: they last 2 hours and end 130 minutes after payment, so their end
 * lies in the past.
 */
const taken = (): Row[] => busy.flatMap(([escort, category_id, starts]) => starts.map((hoursAgo, at) => ({
  minutesAgo: hoursAgo * 60, buyer: rows[at]!.buyer === '小满不加班' ? '青柠不酸' : rows[at]!.buyer, category_id, hours: 2, price: 4000,
  dailian_id: allMembers().find(({ nickname }) => nickname === escort)!.member_id, completed: hoursAgo > 3,
})))

/** Paid for at once and taken soon; numbered from 1. */
export const demoCompanionOrders = (): Order[] => [...rows, ...taken()].map(({ minutesAgo, buyer, dailian_id = 0, completed, ...wish }, i) => {
  // The fields taken out in the parameter list describe the order's history; `wish` keeps what a
  // new order is made from.
  const order = newCompanionOrder({ ...wish, member_id: allMembers().find(({ nickname }) => nickname === buyer)!.member_id })
  // Times are in seconds: 74 minutes ago is `now()` − 4440.
  const paid_at = now() - minutesAgo * 60
  // The spread comes first, so that the history replaces the state of a new order. The 16 fixed
  // rows get the numbers 1 to 16 and the 46 generated ones 17 to 62, which must stay below 101,
  // where the orders of goods begin. Completion wins over taking when the status is chosen. An
  // order of 3 hours is completed 10 + 180 = 190 minutes after payment. Spreading 0 or undefined
  // adds nothing, so an open order gets no time of taking and keeps its `notice`, while a taken
  // one has it set to 0.
  return {
    ...order,
    order_id: i + 1,
    order_status: orderStatus[completed ? 'completed' : dailian_id ? 'taken' : 'paid'],
    times: {
      [orderStatus.unpaid]: paid_at,
      [orderStatus.paid]: paid_at,
      ...dailian_id && { [orderStatus.taken]: paid_at + 5 * 60 },
      ...completed && { [orderStatus.completed]: paid_at + (10 + wish.hours * 60) * 60 },
    },
    companion: { ...order.companion, notice: i + 1, ...dailian_id && { dailian_id, skill_id: skillOf(dailian_id, wish.category_id), notice: 0 } },
  }
})
