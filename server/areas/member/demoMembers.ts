/** Members who had joined before the shop opened. */
import { days, midnight, now, someTime, today } from '../../desk/clock'
import { games } from '../goodscategory/games'
import { demoEscorts } from './demoEscorts'
import { escortCard, withLevel } from './levels'
import type { Account } from './members'

const hangzhou = { province_id: 330000, city_id: 330100, district_id: 330106, full_address: '浙江省-杭州市-西湖区' }

const escort = (): Partial<Account> => ({
  member_type: 1, is_auth: 1, has_deposit: true, ...withLevel(escortCard, now() + days(300)), is_edit_username: 0,
  category_voice_remind: JSON.stringify(Object.fromEntries(games.map(({ category_id }) => [category_id, 1]))),
})

/** Members who have ordered companions. Nobody logs in as them, and some show no face. */
const others: [nickname: string, picture: string][] = [
  ['晚风吹过夏', 'avatar/girl-wanfeng'], ['今天也要早睡', 'goods/plush-bear'], ['糖炒栗子', 'avatar/girl-lizi'], ['山野来信', 'game/snow-mountain'],
  ['拾光者', 'avatar/boy-shiguang'], ['阿肆同学', 'avatar/boy-asi'], ['2046', 'game/neon'], ['橘子汽水', 'goods/oranges'], ['不吃香菜', 'avatar/girl-xiangcai'],
  ['南巷有猫', 'goods/plush-cat'], ['云上旅人', 'game/planet'], ['半糖去冰', 'avatar/girl-bantang'], ['凌晨两点半', 'avatar/boy-lingchen'], ['青柠不酸', 'goods/plant'],
]

const broughtAt = (place: number) => someTime(45 - place)

/** By their numbers, from 1001. */
export const demoMembers = (): Partial<Account>[] => [
  {
    username: 'user', nickname: '小满不加班', headimg: 'upload/avatar/girl-xiaoman.jpg', mobile: '13800010001', sex: 2,
    realname: '林小满', birthday: midnight('1998-05-21'), ...hangzhou, address: '文三路 128 号 3 幢 502 室',
    sign: '下班后只想躺平上分', sign_days_series: 3, signed_on: today() - days(1), is_fenxiao: 1,
  },
  {
    ...escort(), username: 'escort', nickname: '沈知意', headimg: 'upload/avatar/girl-shen.jpg', mobile: '13800010002', sex: 2,
    realname: '沈知意', birthday: midnight('2000-11-08'), ...hangzhou, address: '古墩路 66 号',
    sign: '声音甜，不压力队友',
  },
  {
    ...escort(), username: 'escort2', nickname: '阿野带飞', headimg: 'upload/avatar/boy-aye2.jpg', mobile: '13800010003', sex: 1,
    realname: '周野', birthday: midnight('1997-02-14'), sign: '打野位，稳，话不多',
  },
  { username: 'disabled', nickname: '旧时光杂货铺', headimg: 'upload/avatar/boy-jiushiguang.jpg', mobile: '13800010004', status: 0 },
  { username: 'newbie', nickname: '刚下载的阿柚' },
  ...others.map(([nickname, picture], i) => ({ nickname, reg_time: broughtAt(i), headimg: `upload/${picture}.jpg`, is_fenxiao: [0, 1, 3].includes(i) ? 1 as const : 0 as const })),
  ...demoEscorts.map(([slug, nickname, sex], i) => ({
    ...escort(), nickname, sex, birthday: midnight(`${1996 + i * 5 % 9}-0${1 + i % 9}-18`), headimg: `upload/avatar/${sex === 1 ? 'boy' : 'girl'}-${slug}.jpg`,
  })),
]

/** The first member has brought most of the others, and two of those have brought the rest. */
export const demoInviters = () => new Map(others.map((_, place) =>
  [1006 + place, { inviter: place < 11 ? 1001 : 1006 + place % 2, time: broughtAt(place) }]))
