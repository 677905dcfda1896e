/** Entries of the members' ledgers from before the shop opened. */
import { now, someTime } from '../../desk/clock'
import type { AccountType, Entry } from './ledger'

const day = 24 * 60

type Row = [minutesAgo: number, account: AccountType, change: number, source: Entry['from_type'], remark: string, tag?: number]

const histories: Record<number, Row[]> = {
  1001: [
    [48 * day, 'point', 200, 'register', '新会员注册'],
    [40 * day, 'balance', 400_00, 'memberrecharge', '充值 400 元'],
    [40 * day, 'balance', 60_00, 'giftcard', '下班快乐储值卡', 1],
    ...[40, 39, 38, 37, 36, 35].flatMap((daysAgo, place): Row[] => [
      [daysAgo * day, 'balance', 5_00, 'memberrecommend', '好友注册', 1011 + place],
      [daysAgo * day, 'point', 50, 'memberrecommend', '好友注册', 1011 + place],
    ]),
    [33 * day, 'balance', -30_00, 'store', '门店消费'],
    [31 * day, 'point', 755, 'order', '购物返积分'],
    [31 * day, 'growth', 309, 'order', '购物返成长值'],
    [12 * day, 'balance_money', 116_50, 'adjust', '活动奖励'],
    [5 * day, 'balance_money', -30_00, 'withdraw', '提现到微信'],
    ...[[5, 2], [5, 2], [15, 7]].flatMap(([point, growth], place): Row[] => [
      [(3 - place) * day, 'point', point!, 'signin', `连续签到 ${place + 1} 天`],
      [(3 - place) * day, 'growth', growth!, 'signin', `连续签到 ${place + 1} 天`],
    ]),
    [74, 'balance', -96_00, 'order', '娱乐陪玩', 4],
    [19, 'balance', -96_00, 'order', '温柔陪玩', 12],
  ],
  1002: [
    [70 * day, 'point', 200, 'register', '新会员注册'],
    [64 * day, 'point', 260, 'order', '购物返积分'],
    [62 * day, 'balance', 120_00, 'memberrecharge', '充值 120 元'],
    [62 * day, 'growth', 200, 'memberrecharge', '缴纳保障服务'],
    [33 * day, 'balance_money', 1573_96, 'dailian', '上月接单结算'],
    [20 * day, 'balance_money', -200_00, 'withdraw', '提现到微信'],
    [19 * day, 'balance_money', -200_00, 'withdraw', '提现到微信'],
    // Tips, with the ids of the members who gave them.
    [9 * day, 'balance_money', 41_60, 'reward', '生日蛋糕', 1009],
    [2790, 'balance_money', 105_00, 'dailian', '排位上分', 1],
    [2780, 'balance_money', 15_92, 'reward', '抱抱熊', 1006],
    [1460, 'balance_money', 42_00, 'dailian', '组队开黑', 2],
    [1440, 'balance_money', 7_92, 'reward', '小星星', 1007],
  ],
  1003: [
    [55 * day, 'point', 200, 'register', '新会员注册'],
    [2 * day, 'point', 5, 'signin', '连续签到 1 天'],
    [54 * day, 'balance', 58_00, 'memberrecharge', '充值 58 元'],
    [54 * day, 'growth', 200, 'memberrecharge', '缴纳保障服务'],
    [33 * day, 'balance_money', 562_00, 'dailian', '上月接单结算'],
    [1360, 'balance_money', 80_00, 'dailian', '赛道教学', 3],
  ],
}

const timeOf = (minutesAgo: number) => minutesAgo % day ? now() - minutesAgo * 60 : someTime(minutesAgo / day)

export const demoEntries = (): Entry[] => Object.entries(histories).flatMap(([member_id, rows]) =>
  rows.map(([minutesAgo, account_type, account_data, from_type, remark, type_tag]) =>
    ({ member_id: Number(member_id), account_type, account_data, from_type, remark, type_tag, create_time: timeOf(minutesAgo) })))
