/** Members' draws in the games. A draw takes its points and gives its prize in one step. */
import { randomInt } from 'node:crypto'
import { newId, now, today } from '../../desk/clock'
import { control, glance } from '../../desk/controls'
import { remember } from '../../desk/memory'
import { refuse } from '../../desk/refusal'
import { takeCoupon } from '../coupon/coupons'
import { memberById, ownOf, recordOf, type Account } from '../member/members'
import { changeAccount } from '../memberaccount/ledger'
import { allGames, gameTypes, levelNames, newestOf, statusOf, type Game, type Prize } from './games'

export interface Draw {
  draw_id: number
  game_id: number
  member_id: number
  time: number
  prize?: Prize
}

/** Prizes that demo members have won in each game. The wheel has enough of them to fill its list twice. */
const demoDraws = () => allGames().flatMap(({ game_id, type, prizes }) =>
  Array.from({ length: type === 'turntable' ? 12 : 5 }, (_, i): Draw => ({
    draw_id: newId(), game_id, member_id: 1006 + (i * 5 + game_id) % 14, prize: prizes[(i * 5 + game_id) % prizes.length],
    time: now() - (type === 'turntable' ? 12 - i : 5 - i) ** 2 * 1700 - 240,
  })))

const played = remember(() => ({
  draws: demoDraws(),
  /** The prize that a tester wants the next draw of a game to bring. */
  next: new Map<Game['type'], Prize | undefined>(),
}))

export const winsIn = ({ game_id }: Pick<Game, 'game_id'>) =>
  played.draws.filter((draw): draw is Required<Draw> => draw.prize !== undefined && draw.game_id === game_id).reverse()

export function drawsLeft({ game_id, daily, draws }: Game, visitor?: Account): number {
  const own = visitor ? ownOf(visitor, played.draws).filter(draw => draw.game_id === game_id && (!daily || draw.time >= today())) : []
  return Math.max(0, draws - own.length)
}

function drawPrize({ type, prizes }: Game): Prize | undefined {
  if (played.next.has(type)) {
    const ordered = played.next.get(type)
    played.next.delete(type)
    return ordered
  }
  let ball = randomInt(100)
  return prizes.find(({ chance }) => (ball -= chance) < 0)
}

const states = ['活动尚未开始', '', '活动已经结束']

export function play(game: Game, member: Account): Draw {
  if (statusOf(game) !== 1) refuse(states[statusOf(game)]!)
  if (!drawsLeft(game, member)) refuse('您的抽奖次数已用完')
  if (game.levels.length && !game.levels.includes(recordOf(member).member_level)) refuse(`该活动只有${levelNames(game)}等级的会员可参与该活动`)

  const draw: Draw = { draw_id: newId(), game_id: game.game_id, member_id: member.member_id, time: now() }
  const entry = { member_id: member.member_id, from_type: 'game', type_tag: draw.draw_id } as const
  changeAccount({ ...entry, account_type: 'point', account_data: -game.points, remark: game.game_name })
  const prize = draw.prize = drawPrize(game)
  if (prize?.coupon) takeCoupon(prize.coupon, member)
  else if (prize) changeAccount({ ...entry, account_type: prize.kind === 'point' ? 'point' : 'balance', account_data: prize.amount, remark: `抽中${prize.award_name}` })
  played.draws.push(draw)
  return draw
}

control('game/next', 'Sets the prize of the next draw in a game.', {
  game: gameTypes, prize: ['nothing', 'point', 'balance', 'coupon'],
}, ({ game, prize }) => {
  played.next.set(game, newestOf(game).prizes.find(({ kind }) => kind === prize))
})

glance('game', 'Members\' draws in the games, the newest first.', () => played.draws.map(({ prize, ...draw }) =>
  ({ ...draw, nickname: memberById(draw.member_id)?.nickname, prize: prize?.award_name })).reverse())
