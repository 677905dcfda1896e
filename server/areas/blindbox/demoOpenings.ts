/** Boxes that members had opened before the shop opened. */
import { now } from '../../desk/clock'
import { allMembers } from '../member/members'
import { allActivities } from './activities'
import type { Opening } from './openings'

type Row = [hoursAgo: number, member: string, box: number, sku_id: number]

/** By activity; its boxes are counted from 1. */
const rows: Record<number, Row[]> = {
  1: [
    [60, '晚风吹过夏', 2, 1431], [52, '糖炒栗子', 5, 1541], [47, '小满不加班', 11, 1511], [40, '拾光者', 7, 1311], [31, '南巷有猫', 14, 1341],
    [26, '小满不加班', 3, 1431], [21, '橘子汽水', 16, 1541], [12, '不吃香菜', 21, 1321], [6, '云上旅人', 9, 1031], [2, '半糖去冰', 24, 1511],
  ],
  2: [[44, '阿肆同学', 4, 1101], [33, '2046', 1, 1061], [17, '青柠不酸', 8, 1071]],
  3: [[29, '凌晨两点半', 6, 1041], [8, '山野来信', 2, 1231]],
  8: [[19, '今天也要早睡', 5, 1311], [4, '糖炒栗子', 12, 1034]],
  10: [[300, '小满不加班', 4, 1231], [288, '拾光者', 1, 1431], [260, '半糖去冰', 7, 1511]],
  11: [[66, '小满不加班', 8, 1541]],
}

export const demoOpenings = (): Opening[] => allActivities().flatMap(({ blindbox_id, price }) =>
  (rows[blindbox_id] ?? []).map(([hoursAgo, member, box, sku_id], place) => {
    const time = now() - hoursAgo * 3600
    return {
      id: blindbox_id * 100 + place + 1, member_id: allMembers().find(({ nickname }) => nickname === member)!.member_id,
      blindbox_id, blindbox_goods_id: blindbox_id * 1000 + box, price, asNewcomer: false, asked: time, sku_id, opened: time,
    }
  }))
