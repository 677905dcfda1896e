import type { GameDrawResult, GameInfo, WheelCell } from '@/types/game'
import { moneyText } from '../../desk/money'
import { pageOf } from '../../desk/paging'
import { refuse } from '../../desk/refusal'
import { shop } from '../../desk/shop'
import { memberById, ownOf, type Account } from '../member/members'
import { drawsLeft, play, winsIn, type Draw } from './draws'
import { allGames, levelNames, statusOf, type Game, type Prize } from './games'

const LISTED_WINNERS = 20

const pictureOf = (kind: string) => `upload/client/game/${kind}.png`

/** The cell without a prize stands among the others. */
function cellsOf({ prizes }: Game): WheelCell[] {
  const cells = prizes.map(({ award_id, award_name, kind }) => ({ award_id, award_name, award_img: pictureOf(kind) }))
  return cells.toSpliced(2, 0, { award_id: -1, award_name: '谢谢参与', award_img: pictureOf('result_look') })
}

const infoOf = (game: Game, visitor?: Account): GameInfo => ({
  game_name: game.game_name, status: statusOf(game), surplus_num: drawsLeft(game, visitor), points: game.points,
  level_id: game.levels.join() || 0, level_name: levelNames(game), join_type: game.daily ? 1 : 0, join_frequency: game.draws,
  start_time: game.start_time, end_time: game.end_time, remark: game.remark.replace('{points}', String(game.points)), no_winning_desc: game.no_winning_desc,
  ...game.type === 'turntable' && { award: cellsOf(game) },
  is_show_winner: 1,
  draw_record: winsIn(game).slice(0, LISTED_WINNERS).map(({ member_id, time, prize }) =>
    ({ member_nick_name: memberById(member_id)?.nickname ?? '', create_time: time, award_name: prize.award_name })),
})

const kinds = { point: 1, balance: 2, coupon: 3 } as const

const worthOf = ({ award_name, kind, amount, coupon }: Prize) => ({
  award_name, award_type: kinds[kind], point: kind === 'point' ? amount : 0, balance: moneyText(kind === 'balance' ? amount : 0),
  relate_name: coupon?.coupon_name ?? '',
})

const resultOf = ({ prize }: Draw): GameDrawResult => prize ? { is_winning: 1, award_id: prize.award_id, ...worthOf(prize) } : { is_winning: 0 }

const paths = {
  turntable: ['/turntable/api/turntable/info', '/turntable/api/turntable/lottery'],
  egg: ['/egg/api/egg/info', '/egg/api/egg/lottery'],
  cards: ['/cards/api/cards/info', '/cards/api/cards/lottery'],
} as const

for (const [type, [info, lottery]] of Object.entries(paths)) {
  const gameWith = (id: number) => allGames().find(game => game.type === type && game.game_id === id) ?? refuse('活动不存在')
  shop.forAnyone(info, (form, visitor) => infoOf(gameWith(form.number('id')), visitor))
  shop.forMember(lottery, (form, member) => resultOf(play(gameWith(form.number('id')), member)))
}

shop.forMember('/api/game/recordPage', (form, member) =>
  pageOf(ownOf(member, winsIn({ game_id: form.number('id') })).map(({ prize, time }) => ({ ...worthOf(prize), create_time: time })), form))

shop.forAnyone('/api/game/newestgame', () => {
  const newest = allGames().findLast(game => statusOf(game) === 1)
  return newest ? { game_type: newest.type, game_id: newest.game_id } : null
})
