/** Who had joined before the shop opened. */
import { days, midnight, now, today } from '../../desk/clock'
import { games } from '../goodscategory/games'
import { demoEscorts } from './demoEscorts'
import { escortCard, withLevel } from './levels'
import type { Account } from './members'

const hangzhou = { province_id: 330000, city_id: 330100, district_id: 330106, full_address: '浙江省-杭州市-西湖区' }

const escort = (): Partial<Account> => ({
  member_type: 1, is_auth: 1, has_deposit: true, ...withLevel(escortCard, now() + days(300)), is_edit_username: 0,
  escort_order_remind: 1, designated_order_remind: 1, designated_voice_remind: 1,
  category_voice_remind: JSON.stringify(Object.fromEntries(games.map(({ category_id }) => [category_id, 1]))),
})

/** Members who have ordered company, and as whom nobody logs in. */
const others = [
  '晚风吹过夏', '今天也要早睡', '糖炒栗子', '山野来信', '拾光者', '阿肆同学', '2046', '橘子汽水', '不吃香菜', '南巷有猫',
  '云上旅人', '半糖去冰', '凌晨两点半', '青柠不酸',
]

const broughtAt = (place: number) => now() - days(45 - place)

/** By their numbers, from 1001. */
export const demoMembers = (): Partial<Account>[] => [
  {
    username: 'user', nickname: '小满不加班', headimg: 'upload/avatar/xiaoman.jpg', mobile: '13800010001', sex: 2,
    realname: '林小满', birthday: midnight('1998-05-21'), ...hangzhou, address: '文三路 128 号 3 幢 502 室',
    sign: '下班后只想躺平上分', sign_days_series: 3, signed_on: today() - days(1), is_fenxiao: 1,
  },
  {
    ...escort(), username: 'escort', nickname: '沈知意', headimg: 'upload/avatar/shenzhiyi.jpg', mobile: '13800010002', sex: 2,
    realname: '沈知意', birthday: midnight('2000-11-08'), ...hangzhou, address: '古墩路 66 号',
    sign: '声音甜，不压力队友',
  },
  {
    ...escort(), username: 'escort2', nickname: '阿野带飞', headimg: 'upload/avatar/aye.jpg', mobile: '13800010003', sex: 1,
    realname: '周野', birthday: midnight('1997-02-14'), sign: '打野位，稳，话不多',
  },
  { username: 'disabled', nickname: '旧时光杂货铺', headimg: 'upload/avatar/jiushiguang.jpg', mobile: '13800010004', status: 0 },
  { username: 'newbie', nickname: '刚下载的阿柚' },
  ...others.map((nickname, i) => ({ nickname, reg_time: broughtAt(i), headimg: `upload/avatar/member-${i + 1}.jpg`, is_fenxiao: [0, 1, 3].includes(i) ? 1 as const : 0 as const })),
  ...demoEscorts.map(([slug, nickname, sex]) => ({ ...escort(), nickname, sex, headimg: `upload/avatar/${slug}.jpg` })),
]

/** The first member has brought most of the others, and two of those have brought the rest. */
export const demoInviters = () => new Map(others.map((_, place) =>
  [1006 + place, { inviter: place < 11 ? 1001 : 1006 + place % 2, time: broughtAt(place) }]))
