/** What members had ordered before the shop opened. */
import type { OrderWish } from './companionOrders'

/**
 * Used by the row of 31 minutes ago through its property name; the other rows have a short remark
 * or none.
 */
const remark = '希望全程开麦，声音温柔一点，节奏别太快。主要想把赛季任务做完：先打两局娱乐模式热身，再带三局排位，输了也没关系但不要甩锅；'
  + '我玩辅助，打野和中路都可以给你。中途可能要接一个快递电话，大概五分钟。结束以后帮我复盘一下最后两局的团战站位，谢谢老师！'

/**
 * Fields that a row leaves out are filled in from `plainWish` when the book of orders is built:
 * one hour, the kind '普通单', buyer 0 and empty texts. The fields declared here without a question
 * mark have to be given.
 */
interface DemoOrder extends Partial<OrderWish> {
  /**
   * Gives the time of payment and also the order number, both `now()` − minutes × 60. Two rows
   * with the same value would share a number, and a lookup would find just the first. Keep the
   * rows from oldest to newest: lists are the book reversed, and new orders are added at its end.
   */
  minutesAgo: number
  /**
   * Shown to escorts as it stands; it isn't used to find a member, for which `buyer` is there.
   */
  nickname: string
  /**
   * Must be the id of an entry in `games`, or listing the order fails.
   */
  category_id: number
  /**
   * The escort who has taken the order. Without it the order is open: to everybody, or to `chosen`
   * alone if that is set.
   */
  taker?: number
  /**
   * Needs a `taker` beside it. Completion decides the shown stage, but the list of open orders
   * looks at `taker` alone and would still offer the order.
   */
  completed?: boolean
}

/** 1002 and 1003 are the escorts, 1001 a user; the other buyers never log in here. */
export const demoOrders: DemoOrder[] = [
  { minutesAgo: 2980, nickname: '晚风吹过夏', category_id: 3, service: '排位上分', hours: 3, hourly: 3500, player: '晚风', region: '华东一区', taker: 1002, completed: true },
  { minutesAgo: 1560, nickname: '今天也要早睡', category_id: 15, service: '组队开黑', hours: 1.5, hourly: 2800, player: '早睡早起', region: '云桌大厅', taker: 1002, completed: true },
  { minutesAgo: 1490, nickname: '糖炒栗子', category_id: 13, service: '赛道教学', hours: 2, hourly: 4000, player: '栗子', region: '滨海赛区', taker: 1003, completed: true },
  { minutesAgo: 74, nickname: '小满不加班', buyer: 1001, category_id: 3, service: '娱乐陪玩', kind: '甜蜜单', hours: 2, hourly: 4800, player: '小满', code: 'FJ-20871', region: '华东一区', remark: '下班放松局，聊天为主', taker: 1002 },
  { minutesAgo: 66, nickname: '山野来信', category_id: 72, service: '物资护航', hours: 2, hourly: 5200, player: '山野', code: '7710-3342', region: '末班车站', taker: 1003 },
  { minutesAgo: 58, nickname: '拾光者', category_id: 8, service: '星图探索', hours: 4, hourly: 3000, player: '拾光', code: 'XH-558120', region: '猎户悬臂', remark: '一起把第三星区的图鉴补完' },
  { minutesAgo: 51, nickname: '阿肆同学', category_id: 15, service: '残局陪练', hours: 1, hourly: 2600, player: '阿肆', region: '云桌大厅' },
  { minutesAgo: 43, nickname: '周末只想躺着', category_id: 5, service: '机甲配装指导', hours: 2, hourly: 4500, player: '躺平机师', code: 'TJ-004417', region: '熔炉大区', remark: '新手，想学近战流' },
  { minutesAgo: 37, nickname: '橘子汽水', category_id: 13, service: '双人接力赛', kind: '甜蜜单', hours: 1.5, hourly: 5000, player: '橘子汽水', code: '1390-7788', region: '滨海赛区', remark: '声音好听的优先，可以教漂移就更好了' },
  { minutesAgo: 31, nickname: '不吃香菜', category_id: 72, service: '新人护航', hours: 3, hourly: 4200, player: '不吃香菜', code: '7710-9001', region: '末班车站', remark },
  { minutesAgo: 26, nickname: '南巷有猫', category_id: 3, service: '排位上分', hours: 5, hourly: 3800, player: '南巷', code: 'FJ-90233', region: '华南二区', remark: '目前铂金三，想上钻石' },
  { minutesAgo: 19, nickname: '小满不加班', buyer: 1001, category_id: 3, chosen: 1002, service: '温柔陪玩', kind: '普通基础单', hours: 2, hourly: 4800, player: '小满', code: 'FJ-20871', region: '华东一区', remark: '还是上次的队伍，等你上线' },
  { minutesAgo: 15, nickname: '云上旅人', category_id: 8, service: '舰队副本', hours: 2, hourly: 3600, player: '云上旅人', code: 'XH-660931', region: '天琴港' },
  { minutesAgo: 11, nickname: '半糖去冰', category_id: 72, service: '夜间护航', hours: 2, hourly: 5600, player: '半糖', code: '7710-2218', region: '末班车站', remark: '要熟悉北站台路线' },
  { minutesAgo: 7, nickname: '凌晨两点半', category_id: 5, service: '竞技场双排', hours: 3, hourly: 4400, player: '两点半', code: 'TJ-118250', region: '熔炉大区' },
  { minutesAgo: 3, nickname: '青柠不酸', category_id: 3, service: '英雄教学', hours: 1, hourly: 4000, player: '青柠', code: 'FJ-31507', region: '华东一区', remark: '想学两个打野英雄，会开麦' },
]
