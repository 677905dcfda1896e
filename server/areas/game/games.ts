/** The games that members play for points, and their prizes. */
import type { GameType } from '@/types/game'
import { dayEnd, days, now, today } from '../../desk/clock'
import { control } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { newCouponType, type CouponType } from '../coupon/couponTypes'
import { growthLevels } from '../member/levels'

export interface Prize {
  award_id: number
  award_name: string
  kind: 'point' | 'balance' | 'coupon'
  /** Points, or cents. */
  amount: number
  coupon?: CouponType
  /** How many of a hundred draws bring this prize. */
  chance: number
}

export interface Game {
  game_id: number
  type: GameType
  game_name: string
  /** The price of a draw. */
  points: number
  /** Levels whose members may play; empty for all. */
  levels: number[]
  /** How many draws each member has: each day if `daily`, otherwise in all. */
  draws: number
  daily: boolean
  /** Seconds. */
  start_time: number
  end_time: number
  /** `{points}` stands for the price of a draw. */
  remark: string
  no_winning_desc: string
  prizes: Prize[]
}

/**
 * The three prize helpers leave out `award_id`, because `game` numbers prizes by their place in
 * its list.
 */
const points = (amount: number, chance: number): Omit<Prize, 'award_id'> => ({ kind: 'point', award_name: `${amount}积分`, amount, chance })
/**
 * Takes yuan but stores cents: `money(5, 12)` is named 5元红包 and has an `amount` of 500.
 */
const money = (yuan: number, chance: number): Omit<Prize, 'award_id'> => ({ kind: 'balance', award_name: `${yuan}元红包`, amount: yuan * 100, chance })
/**
 * Both sums are in cents, so `15_00` off from `99_00` means 15 yuan off from 99. `amount` stays 0
 * because the value lies in the coupon itself.
 */
const coupon = (coupon_name: string, off: number, at_least: number, chance: number): Omit<Prize, 'award_id'> =>
  ({ kind: 'coupon', award_name: coupon_name, amount: 0, coupon: newCouponType({ coupon_name, off, at_least }), chance })

/**
 * Spreads `known` after the defaults, so a game lists just what differs from them, while `prizes`
 * comes last and can't be replaced through `known`. Award ids are the game's id times 100 plus the
 * place: game 3 has 301 to 307. They stay unique as long as no game has a hundred prizes or more.
 */
function game(game_id: number, type: GameType, game_name: string, known: Partial<Game>, ...prizes: Omit<Prize, 'award_id'>[]): Game {
  return {
    game_id, type, game_name, points: 20, levels: [], draws: 3, daily: true, remark: '', no_winning_desc: '差一点点，再试一次吧',
    start_time: today() - days(9 - game_id), end_time: dayEnd(20 + game_id), ...known,
    prizes: prizes.map((prize, index) => ({ award_id: game_id * 100 + index + 1, ...prize })),
  }
}

/**
 * The chances of one game must not add up to more than 100; what is left over brings no prize.
 * Game 1 has 30 + 15 + 10 = 55, game 2 has 54 and game 3 has 75.
 */
const offer = remember(() => ({
  games: [
    game(1, 'cards', '刮刮乐，天天有惊喜', { points: 10, draws: 5, no_winning_desc: '这张没有中奖，下一张说不定就是你' },
      points(30, 30), money(1, 15), coupon('刮刮乐满减券', 15_00, 99_00, 10)),
    game(2, 'egg', '金蛋里藏了什么', { points: 50, draws: 6, daily: false, remark: '奖品随机藏在金蛋里，三枚金蛋中奖机会相同。' },
      points(120, 30), money(5, 12), coupon('金蛋无门槛券', 8_00, 0, 12)),
    game(3, 'turntable', '幸运大转盘，积分换好礼', { remark: '{points} 积分转一次，抽中的积分与红包即时到账。\n优惠券可在“我的优惠券”中查看，自领取之日起 30 天内有效。' },
      points(50, 20), money(2, 10), points(20, 25), coupon('转盘无门槛券', 10_00, 0, 8), points(100, 8), money(8, 3), points(888, 1)),
  ],
}))

export const allGames = (): readonly Game[] => offer.games
/**
 * Takes the last match in the list, so a game added later replaces an earlier one of its type. The
 * `!` relies on `games` holding at least one game of the type asked for.
 */
export const newestOf = (type: GameType) => offer.games.findLast(game => game.type === type)!

/**
 * 0 before the start, 1 while it runs, 2 from the very second of `end_time` on.
 */
export const statusOf = ({ start_time, end_time }: Game) => start_time > now() ? 0 : end_time > now() ? 1 : 2

/**
 * Names come in the order of `growthLevels`, not of `levels`. An empty `levels` gives an empty
 * text.
 */
export const levelNames = ({ levels }: Game) =>
  growthLevels.filter(({ level_id }) => levels.includes(level_id)).map(({ level_name }) => level_name).join('、')

export const gameTypes = ['turntable', 'egg', 'cards'] as const satisfies GameType[]

control('game/change', 'Sets when a game runs, what a draw costs, how many draws each member has, and which level may play; 0 is for all.', {
  game: gameTypes, status: ['running', 'coming', 'over'], points: 20, draws: 3, level: 0,
}, given => {
  // A coming game starts a day from now and ends 20 days from now. For the other two the start
  // lies a week back, and "over" sets the end to this second, which `statusOf` already counts as
  // 2.
  const starts = given.status === 'coming' ? now() + days(1) : now() - days(7)
  Object.assign(newestOf(given.game), {
    start_time: starts, end_time: given.status === 'over' ? now() : now() + days(20),
    points: given.points, draws: given.draws, levels: given.level ? [given.level] : [],
  })
})
