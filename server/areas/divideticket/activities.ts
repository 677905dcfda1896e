/** Amounts that groups of friends can split. */
import { dayEnd, days, now } from '../../desk/clock'
import { remember } from '../../desk/memory'

export interface Activity {
  id: number
  kind: 'coupon' | 'hongbao'
  name: string
  image: string
  /** Cents. */
  cents: number
  /** How many friends split the amount, and how many hours they have to find each other. */
  places: number
  hours: number
  start_time: number
  end_time: number
  remark: string
  /** For a coupon: the lowest sum in cents, the goods that count, and how many days it lasts; 0 until the activity ends. */
  at_least: number
  goods: number[]
  fixed_term: number
}

const usual = {
  image: '', hours: 24, at_least: 0, goods: [], fixed_term: 7, remark: '邀请好友组队，人数集齐后即可随机瓜分；未在规定时间内集齐的，组队失败。',
} satisfies Partial<Activity>

const listings: (Partial<Activity> & Pick<Activity, 'kind' | 'name' | 'cents' | 'places'> & { from: number, to: number })[] = [
  { kind: 'coupon', name: '三人瓜分 30 元券', cents: 30_00, places: 3, from: -2, to: 12 },
  { kind: 'coupon', name: '外设满减瓜分券', cents: 88_50, places: 5, at_least: 99_00, goods: [101, 102, 105, 106], fixed_term: 0, hours: 48, from: -1, to: 9 },
  { kind: 'coupon', name: '周年庆瓜分券', cents: 20_00, places: 2, from: -20, to: -3 },
  { kind: 'hongbao', name: '三人瓜分现金红包', cents: 8_88, places: 3, fixed_term: 0, from: -2, to: 12 },
  { kind: 'hongbao', name: '开黑小队红包', cents: 20_00, places: 5, fixed_term: 0, hours: 30, from: -1, to: 6 },
]

const offer = remember(() => ({
  activities: listings.map(({ from, to, ...listing }, place): Activity =>
    ({ ...usual, id: place + 1, start_time: now() + days(from), end_time: dayEnd(to), ...listing })),
}))

export const activitiesOf = (kind: Activity['kind']) => offer.activities.filter(activity => activity.kind === kind)
